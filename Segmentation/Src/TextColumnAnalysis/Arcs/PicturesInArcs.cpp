/*
 * Searches an arc for a picture, and later fetches the texts inside the objects of finished
 * readings. Both passes over pictures build their extractor in the same way from region,
 * paragraphs and words; the first gives it the arc, the second the region of the picture found.
 */
#include "TextColumnAnalysis/Arcs/PicturesInArcs.h"

#include "Charts/ChartsExtractor.h"
#include "Pictures/PicturesExtractor.h"

namespace Velmora {

static CPicturesExtractor createExtractor(const CArcArea& arc)
{
    CPicturesSearchArea area{
        .Region = arc.Region, .Paragraphs = arc.CollectParagraphs(), .TextHeight = arc.Context.GetTypicalLineHeight()};
    const CExtractedLines lines = arc.SelectLines(/*areLinesInside*/ true); // shares its fragments with the column
    area.Words = {lines.LeftoverFragments.begin(), lines.LeftoverFragments.end()};
    return {std::move(area), arc.Context.PageObjects, {.UseSeparators = true}};
}

Vtl::CPtr<CPictureDocumentModelObject> FindPicture(const CArcArea& arc)
{
    return createExtractor(arc).Extract();
}

void FetchInnerTexts(const Vtl::CArray<CArcAnalysisResultPtr>& readings, const CColumnContext& column)
{
    const bool areTextsInPictures = !column.Has(AF_ProhibitHiddenText);
    const bool areTextsInCharts = !column.Has(AF_ProhibitChartText);
    // Pictures with inner objects and charts with texts are passed over, so what an earlier step
    // has fetched is not fetched again.
    for (const CArcAnalysisResultPtr& reading : readings) {
        for (const auto& object : reading->Objects) {
            auto* const picture = dynamic_cast<CPictureDocumentModelObject*>(&*object);
            auto* const chart = dynamic_cast<CChartDocumentModelObject*>(&*object);
            // The picture's own region serves as the arc here, so the search is not widened to the
            // rest of the reading's rows.
            if (areTextsInPictures && picture != nullptr && !picture->HasInnerObjects())
                createExtractor({column, picture->GetRegion().Region}).FetchTexts(*picture);
            else if (areTextsInCharts && chart != nullptr && chart->GetTexts().empty())
                FetchChartTexts(*chart, column.Recognizer);
        }
    }
}

}
