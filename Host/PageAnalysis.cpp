#include "Host/PageAnalysis.h"

#include "Host/TextRecognizer.h"
#include "Platform/Document/Services.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

#include <numeric>

namespace Host {

// Whether most text runs up or down, as where a wide table is printed sideways. Chinese may be written so. Only long
// words count: the figures of a sideways table look like single letters below each other.
static bool isSideways(const Corvaine::IPageObjects& page)
{
    if (Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()))
        return false;
    constexpr int minWords = 20, minQuality = 512; // half of the best
    const auto measureText = [](const Velmora::CWordFragments& words) {
        return std::accumulate(words.begin(), words.end(), 0, [](int sum, const Velmora::CWordFragment* word) {
            const int width = word->GetRect().Width(), height = word->GetRect().Height();
            const int length = std::max(width, height);
            return word->TextQuality >= minQuality && length >= 2 * std::min(width, height) ? sum + length : sum;
        });
    };
    const auto& content = *page.GetContent();
    return content.VertWordFragments->Size() >= minWords &&
           measureText(*content.VertWordFragments) > 2 * measureText(*content.WordFragments);
}

// What sets the text of a sideways page upright.
static Corvaine::TRotationType findTurn(const Corvaine::IPageObjects& page)
{
    Corvaine::ITextBlock text;
    text.Region = page.GetAreaRegion();
    Vtl::CreateObject<Velmora::IPageServices>(u"Velmora.PageServices")->DetectTextBlockOrientation(page, text);
    return Corvaine::MirrorRotation(text.TextOrientation->Rotation);
}

Vtl::CPtr<Corvaine::IPageObjects> FindObjects(const Vtl::CPtr<Image::IImage>& page, const COptions& options)
{
    // Most pages have a number, and loading the reader just for that would take longer than all the rest.
    const auto objects = Corvaine::IPageObjects::Create(
        page, {.LanguageInfo = options.Languages, .ShouldDeskew = true, .IsRecognitionDisabled = true});
    return isSideways(*objects) ? objects->Derive(*objects->GetAreaRegion(), findTurn(*objects), false, false, false)
                                : objects;
}

// How the page's upright text looks in the image.
static Corvaine::TRotationType getRotationInImage(const Corvaine::IPageObjects& page)
{
    Vtl::CPoint from = {0, 0}, to = {1000, 0}; // so long that a little skew doesn't matter
    page.ConvertToSource(from);
    page.ConvertToSource(to);
    const int right = to.x - from.x, down = to.y - from.y;
    return std::abs(right) >= std::abs(down) ? Corvaine::RT_None
           : down > 0                        ? Corvaine::RT_Clockwise
                                             : Corvaine::RT_CounterClockwise;
}

static void turnTexts(Corvaine::IBlock& block, Corvaine::TRotationType rotation)
{
    const auto turn = [rotation](int& own) {
        if (own != Corvaine::RT_Unknown)
            own = Corvaine::CombineRotations(own, rotation);
    };
    if (const auto* text = dynamic_cast<const Corvaine::ITextBlock*>(&block)) {
        turn(text->TextOrientation->Rotation);
    } else if (auto* table = dynamic_cast<Corvaine::ITableBlock*>(&block)) {
        if (table->TextOrientation)
            turn(table->TextOrientation->Rotation);
        for (Corvaine::CTableCell& cell : table->Cells)
            turn(cell.Rotation);
    }
    if (const auto* blocks = block.GetBlocks())
        for (const auto& inner : *blocks)
            turnTexts(*inner, rotation);
}

Vtl::CPtr<Corvaine::ILayout> FindLayout(Velmora::ISegmentation& segmentation,
    const Vtl::CPtr<Corvaine::IPageObjects>& objects, const COptions& options, CReaderLoader& reader)
{
    const auto pageParams = segmentation.CreatePageAnalysisParams();
    const auto tableParams = segmentation.CreateTableAnalysisParams();
    SetParameters(options, *pageParams, *tableParams);
    const Corvaine::TRotationType rotation = getRotationInImage(*objects);
    const auto session = segmentation.CreateSegmentationSession(objects,
        new CTextRecognizer(*objects, reader, rotation), segmentation.ApplySettingsToPageAnalysisParams(pageParams),
        segmentation.ApplySettingsToTableAnalysisParams(tableParams));
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    turnTexts(*layout->GetRoot(), rotation);
    return layout;
}

}
