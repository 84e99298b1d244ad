/*
 * Rates the top lines of a column in the other reading as a head, and charges the judged reading
 * if its text and table blocks don't cover them. findColumn gets the column, countNarrowLines
 * skips to the first wide line, and rateHeader turns position, centring, word spaces and line gaps
 * into one quality. The blocks are looked at last, and only if that quality is above 0.
 */
#include "Comparison/Letters/LeaseHeaderComparator.h"

#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// The only column, or that of a compound page's first area. Pages that were turned have other coordinates.
const CTextColumnDocumentModelObject* findColumn(const CDocumentModelInstance& instance)
{
    if (const auto* compoundPage = dynamic_cast<const CCompoundPageDocumentModelInstance*>(&instance)) {
        const auto& areas = compoundPage->GetAreaInstances();
        return areas.empty() ? nullptr : findColumn(*areas[0]);
    }
    // These kinds wrap another reading, so the search goes on inside it and may meet a compound
    // page there.
    if (instance.GetKind() == DMK_RunningTitlesModel || instance.GetKind() == DMK_ShadowModel)
        return findColumn(*instance.GetWrappedInstance());
    const auto* reading = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&instance);
    return reading != nullptr ? &reading->GetTextColumn() : nullptr;
}

// The head is made of a title and the three lines below it. Narrow lines may stand above the title.
constexpr int headerLinesCount = 4, maxNarrowLines = 4;

int countNarrowLines(const CLineObjects& lines, int columnWidth)
{
    const auto end = lines.begin() + std::min(lines.Size(), maxNarrowLines);
    // The title is the first line wider than three quarters of the column, such as 310 of 400. If
    // none of the first four lines is, the result is 4, where the ramp for the position in
    // rateHeader ends.
    const auto title = std::find_if(
        lines.begin(), end, [&](const auto& line) { return 4 * line->GetRect().Width() > 3 * columnWidth; });
    return static_cast<int>(title - lines.begin());
}

CQuality rateHeader(CLineSpan header, int narrowLinesAbove, const CTextColumnDocumentModelObject& column)
{
    const CQuality high = CalculateDescendingQuality(narrowLinesAbove, 1, maxNarrowLines);
    const int height = column.GetMeanLineHeight(), usualGap = column.GetMeanInterlineGap();
    const CSRect &title = header[0]->GetRect(), &second = header[1]->GetRect(), &third = header[2]->GetRect();
    // With a mean line height of 30, a title up to 30 off the centre loses nothing, and one 90 off
    // earns nothing. Its largest space starts to count at 150 and is at its best from 300 on.
    const CQuality centred =
        CalculateDescendingQuality(std::abs(GetCenterX(title) - column.GetTextCenter()), height, 3 * height);
    const CQuality spaced = CalculateAscendingQuality(header[0]->GetMaxSpace(), 5 * height, 10 * height);
    const int gap = (GetVertGap(title, second) + GetVertGap(second, third)) / 2;
    const CQuality airy =
        usualGap == -1 ? CQuality::BestQuality : CalculateAscendingQuality(gap, usualGap, 3 * usualGap);
    return high * (centred * spaced) * airy;
}

}

int PenalizeLostLeaseHeader(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 16;
    const CTextColumnDocumentModelObject* column = findColumn(other);
    if (column == nullptr || column->GetMeanLineHeight() < 1)
        return 0;
    const CLineObjects lines = column->CollectLines().Lines;
    const int narrowLines = countNarrowLines(lines, column->GetRect().Width());
    if (lines.Size() < narrowLines + headerLinesCount)
        return 0;
    const CLineSpan header = CLineSpan(lines).subspan(narrowLines, headerLinesCount);
    const CQuality quality = rateHeader(header, narrowLines, *column);
    if (quality == 0)
        return 0;

    const CRegionPtr covered = CreateEmptyRegion();
    for (const CFoundBlock* block : judged.GetFoundLayout()->GetBlocks()) {
        if (block->GetType() == FBT_Text || block->GetType() == FBT_Table)
            covered->UniteWith(block->GetRegion());
    }
    const int margin = column->GetMeanLineHeight() / 4;
    // The bounding box includes the gaps between the lines, so blocks with blank strips between
    // them don't hold it. Its edges are drawn in by a quarter of a line, 7 pixels for a height of
    // 30.
    const bool isFound = covered->ContainsRect(Inflated(GetBoundingRect(header), -margin, -margin));
    return isFound ? 0 : InterpolateByQuality(0, maxPenalty, quality);
}

}
