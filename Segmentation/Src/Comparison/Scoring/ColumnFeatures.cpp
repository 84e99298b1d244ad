#include "Comparison/Scoring/ColumnFeatures.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr double none = -1; // there is nothing to measure

void addMultyColumns(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    const auto readings = CollectInstancesOfClass<CMultyColumnDocumentModelInstance>(instance);
    int count = 0, maxDifference = 0; // of the widths in one reading
    double minFilling = none;
    for (const auto* reading : readings) {
        count += reading->GetColumns().Size();
        for (const CTextColumnDocumentModelObject* column : reading->GetColumns()) {
            const CSRect& rect = column->GetRect();
            const double filling = static_cast<double>(GetFilledHeight(*column)) / rect.Height();
            minFilling = minFilling == none ? filling : std::min(minFilling, filling);
            for (const CTextColumnDocumentModelObject* other : reading->GetColumns())
                maxDifference = std::max(maxDifference, rect.Width() - other->GetRect().Width());
        }
    }
    const int resolution = instance.GetEnvironment()->GetContent()->GetResolution();
    features.Add("MultyColumns.ColumnsCount", count);
    features.Add("MultyColumns.ColumnsWidthDiff",
        readings.empty() ? none : PixelsToPoints(maxDifference, resolution).ToDouble());
    features.Add("MultyColumns.MinColumnYFilling", minFilling);
}

// What lies between a margin and the text.
CSRect getStrip(const CMarginTextDocumentModelInstance& text, const CTextColumnDocumentModelObject& margin, TSide side)
{
    const CSRect &notes = margin.GetRect(), main = GetRegionRect(*text.GetMainInstance().GetCoveredRegion());
    const CSInterval columns = side == S_Left ? CSInterval(notes.right, main.left) : CSInterval(main.right, notes.left);
    return {columns.start, std::min(notes.top, main.top), columns.end, std::max(notes.bottom, main.bottom)};
}

// The rows of the separators that the strip holds in its width, or that cross all of it.
CIntervals getSeparatedRows(const CPageContent& content, const CSRect& strip, bool areVertical)
{
    CIntervals rows;
    for (const CBlackSeparator* separator : CollectObjectsInRect(*content.BlackSeparators[areVertical], strip)) {
        const CSRect& rect = separator->GetRect();
        if (areVertical && Contains(GetColumns(strip), GetColumns(rect)))
            rows.Add(GetIntersection(GetRows(strip), GetRows(rect)));
        if (!areVertical && Contains(GetColumns(rect), GetColumns(strip)) && Contains(GetRows(strip), GetRows(rect)))
            rows.Add(GetRows(rect));
    }
    IntervalsSortAndUniteClose(rows, 0);
    return rows;
}

void addMargins(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    struct CMargin {
        bool IsThere = false;
        double SeparatedShare = none, CrossingsCount = none;
    };
    CMargin margins[2];
    if (const auto* text = FindModelInstance<CMarginTextDocumentModelInstance>(instance)) {
        const CPageContent& content = *text->GetEnvironment()->GetContent();
        const auto measure = [&](const CTextColumnDocumentModelObject* margin, TSide side) -> CMargin {
            const CSRect strip = margin != nullptr ? getStrip(*text, *margin, side) : CSRect();
            if (strip.IsEmpty())
                return {margin != nullptr, 0, 0};
            const int separated = IntervalsTotalLength(getSeparatedRows(content, strip, /*areVertical*/ true));
            return {true, static_cast<double>(separated) / strip.Height(),
                static_cast<double>(getSeparatedRows(content, strip, /*areVertical*/ false).Size())};
        };
        margins[0] = measure(text->GetLeftMargin(), S_Left);
        margins[1] = measure(text->GetRightMargin(), S_Right);
    }
    const auto& [left, right] = margins;
    features.Add("Margin.HasLeftMargin", left.IsThere);
    features.Add("Margin.HasRightMargin", right.IsThere);
    features.Add("Margin.LeftMarginIsSeparatedFromMainTextBySeparator", left.SeparatedShare);
    features.Add("Margin.RightMarginIsSeparatedFromMainTextBySeparator", right.SeparatedShare);
    features.Add("Margin.LeftMarginCrossingSeparatorsCount", left.CrossingsCount);
    features.Add("Margin.RightMarginCrossingSeparatorsCount", right.CrossingsCount);
}

}

void AddColumnFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    addMultyColumns(instance, features);
    addMargins(instance, features);
}

}
