/*
 * Turns a column into a list of possible cuts, ordered from top to bottom, each with its
 * surroundings and a quality. FindColumnSplitPoints gathers the obstacles of the whole column
 * once, then lets findCandidates collect and merge candidate rows for each connected part by
 * itself. CSplitPointCreator, which sorts and maps the column's objects beforehand, fills in what
 * stands at each cut. Classification comes last, because the features are calculated from the
 * completed cuts.
 */
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPointsFinder.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "TextColumnAnalysis/SplitPoints/SplitPointFeaturesCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

#include <deque>

// Each white gap between the rows of the column is a candidate; so are the edges of boxes and of headings on dark
// ground. Candidates with hardly anything between them are one. A classifier tells how much a cut there would part.

namespace Velmora {

namespace {

struct CCandidate {
    CSInterval Rows;
    bool IsHard = false;
};
using CCandidates = Vtl::CArray<CCandidate>;

bool isInColumn(const CColumnContext& column, const CSRect& rect)
{
    return Contains(column.GetRect(), rect) && column.GetRegion()->ContainsRect(rect);
}

// The edge of a dark ground beside the column says nothing about its text.
bool isAtColumnSide(const CColumnContext& column, CSeparatorVariant separator)
{
    // A tenth of the width, rounded up. For a column from 100 to 195 it is 10: a vertical gradient
    // whose left edge is at 109 lies at the side, one from 110 to 185 doesn't.
    const int margin = (column.GetRect().Width() + 9) / 10;
    return separator.IsGradient() && separator.IsVertical() &&
           (separator.GetLeft() - margin < column.GetRect().left ||
               separator.GetRight() + margin > column.GetRect().right);
}

// Collects whatever makes a row count as occupied. The map is given addresses, so the objects must
// outlive it; for a separator it gets the one behind the variant, since the variant itself is gone
// after each turn of the loop.
void addObstacles(const CColumnContext& column, CRectangularAreasMapBody& obstacles)
{
    const CExtractedLines& lines = column.GetInitialLines();
    // Leftover fragments count if their longer side reaches one point. At 300 dpi, where a point
    // is about 4 pixels, a speck of 3 by 3 leaves its rows white, but a thin stroke of 2 by 10
    // occupies them.
    const int minSide = PointsToPixels(1, column.GetResolution());
    for (const auto& line : lines.Lines)
        obstacles.AddObject(line);
    for (const auto& dropCap : lines.DropCaps)
        obstacles.AddObject(dropCap);
    for (const auto& fragment : lines.LeftoverFragments) {
        const CSRect& rect = fragment->GetRect();
        if (std::max(rect.Width(), rect.Height()) >= minSide && Contains(column.GetRect(), rect) &&
            RegionContains(*column.GetRegion(), *fragment))
            obstacles.AddObject(fragment);
    }
    for (const CWordFragment* drawing :
        CollectObjectsInside(column.GetDrawings(), column.GetRect(), *column.GetRegion()))
        obstacles.AddObject(drawing);
    for (const bool isVertical : {true, false}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(column.GetContent(), column.GetRect(), isVertical, SK_Visible)) {
            if (isInColumn(column, separator.GetRect()) && !isAtColumnSide(column, separator))
                obstacles.AddObject(&separator.GetSeparator());
        }
    }
}

// Only rows are compared, so an obstacle in another part of the column counts as well if its rows
// reach into this one. With rows 100 to 200 and contents in 100 to 140 and 150 to 200, the cuts
// are 100 to 101 (hard), 140 to 150 (soft) and 199 to 200 (hard).
void addGaps(CSInterval rows, const CRectangularAreasMapBody& obstacles, CCandidates& candidates)
{
    CIntervals occupied;
    for (const CRectangularArea* obstacle : obstacles.GetObjects())
        occupied.Add(GetRows(obstacle->GetRect()));
    ClipIntervals(rows, occupied);
    IntervalsSortAndUniteClose(occupied, 0);
    // Without contents there is nothing to hold the two hard cuts apart, and findCandidates will
    // merge them into one that covers the whole part.
    if (occupied.empty()) {
        candidates.Add({{rows.start, rows.start + 1}, true});
        candidates.Add({{rows.end - 1, rows.end}, true});
        return;
    }
    // The hard cuts reach into the contents, for they must not be empty.
    candidates.Add({{rows.start, occupied.front().start + 1}, true});
    for (const CSInterval gap : GetIntervalsGaps(occupied))
        candidates.Add({gap});
    candidates.Add({{occupied.back().end - 1, rows.end}, true});
}

// A heading on dark ground begins at the top of its ground, not at that of its text.
void addInvertedZones(
    const CColumnContext& column, const Image::IRegion& part, CSInterval rows, CCandidates& candidates)
{
    // A zone counts if it is at most ten typical lines high and spans nine tenths of the column's
    // width, so at least 450 pixels of 500. If its first line found begins at the very top of the
    // ground, the candidate is empty and findCandidates drops it.
    constexpr int maxHeightInLines = 10;
    const CLineObjects& lines = column.GetInitialLines().Lines;
    for (const CInvertedZone* zone : CollectObjectsInRect(*column.GetContent().InvertedZones, GetRegionRect(part))) {
        const CSRect& rect = zone->GetRect();
        if (!RegionIntersects(part, *zone) || rect.Height() > maxHeightInLines * column.GetTypicalLineHeight() ||
            10 * GetHorzOverlap(rect, column.GetRect()) < 9 * column.GetRect().Width())
            continue;
        const auto line =
            std::ranges::find_if(lines, [&](const auto& line) { return Contains(rect, line->GetRect()); });
        if (line != lines.end())
            candidates.Add({GetIntersection({rect.top, (*line)->GetRect().top}, rows)});
    }
}

void addBoxes(const CColumnContext& column, const Image::IRegion& part, CSInterval rows, CCandidates& candidates)
{
    // The cuts are the single rows just outside the box: 99 to 100 and 180 to 181 for a box from
    // 100 to 180. Where the box touches the end of the part, clipping leaves an empty candidate,
    // which is dropped; the hard cut is there anyway.
    for (const CSeparatorsBox& box : column.GetSeparatorsBoxes()) {
        if (box.GetKinds().Has(SVK_Black) && part.ContainsRect(box.Rect)) {
            candidates.Add({GetIntersection({box.Rect.top - 1, box.Rect.top}, rows)});
            candidates.Add({GetIntersection({box.Rect.bottom, box.Rect.bottom + 1}, rows)});
        }
    }
}

bool canMerge(
    const CColumnContext& column, const CRectangularAreasMapBody& obstacles, CSInterval upper, CSInterval lower)
{
    if (upper.end >= lower.start) // nothing fits between them
        return true;
    const long long maxArea = 1LL * column.GetTypicalLineHeight() * column.GetTypicalLineHeight() / 2;
    long long area = 0;
    for (const int index :
        obstacles.FindOverlapping({column.GetRect().left, upper.end, column.GetRect().right, lower.start})) {
        area += GetArea(obstacles.GetObjects()[index]->GetRect());
        if (area > maxArea)
            return false;
    }
    return true;
}

CCandidates findCandidates(
    const CColumnContext& column, const Image::IRegion& part, const CRectangularAreasMapBody& obstacles)
{
    const CSInterval rows = GetRows(GetRegionRect(part));
    CCandidates candidates;
    addGaps(rows, obstacles, candidates);
    addInvertedZones(column, part, rows, candidates);
    addBoxes(column, part, rows, candidates);
    // Empty candidates must go before merging, since a cut without rows would fail the check in
    // Create. Sorting by centre lets the loop below compare neighbours only.
    std::erase_if(candidates, [](const CCandidate& candidate) { return candidate.Rows.IsEmpty(); });
    std::ranges::stable_sort(candidates, {}, [](const CCandidate& candidate) { return GetCenter(candidate.Rows); });

    // From the bottom up, so that a merged one can merge again with the one above it.
    CCandidates merged;
    for (auto candidate = candidates.rbegin(); candidate != candidates.rend(); ++candidate) {
        if (!merged.empty() && canMerge(column, obstacles, candidate->Rows, merged.back().Rows)) {
            // Hardness survives a merge: a hard cut 0 to 6 and a gap 8 to 20 with a speck between
            // them become one hard cut 0 to 20. The contents are measured anew for each pair, so a
            // chain of merges may swallow more in total than one merge could.
            merged.back() = {GetHull(candidate->Rows, merged.back().Rows), candidate->IsHard || merged.back().IsHard};
        } else {
            merged.Add(*candidate);
        }
    }
    std::ranges::reverse(merged);
    return merged;
}

// Finds what stands at a cut without looking at the whole column.
class CSplitPointCreator {
public:
    explicit CSplitPointCreator(const CColumnContext& column);

    CColumnSplitPoint Create(const CCandidate& candidate) const;

private:
    void setLines(CColumnSplitPoint& cut) const;
    void setSeparators(CColumnSplitPoint& cut) const;

    const CColumnContext& column;
    // The second list is initialised as a copy of the first, so they must be declared in this
    // order.
    CLineObjects linesByBottom, linesByTop;
    // A deque, because adding at its end leaves the earlier elements where they are; a vector
    // could move them and break the map.
    std::deque<CRectangularArea> boxes; // their addresses are in the map
    CRectangularAreasMapBody boxesMap, paragraphsMap, fragmentsMap;
};

CSplitPointCreator::CSplitPointCreator(const CColumnContext& column)
    : column(column), linesByBottom(column.GetInitialLines().Lines), linesByTop(linesByBottom)
{
    std::ranges::stable_sort(linesByBottom, ByBottom);
    std::ranges::stable_sort(linesByTop, ByTop);
    // Boxes enter the deque and the map in the same order, as setSeparators uses indices from the
    // map to look into the deque.
    for (const CSeparatorsBox& box : column.GetSeparatorsBoxes())
        boxesMap.AddObject(&boxes.emplace_back(box.Rect));
    for (const auto& paragraph : column.GetParagraphs())
        paragraphsMap.AddObject(paragraph);
    for (const auto& fragment : column.GetInitialLines().LeftoverFragments)
        fragmentsMap.AddObject(fragment);
}

CColumnSplitPoint CSplitPointCreator::Create(const CCandidate& candidate) const
{
    const CSRect rows = ReplaceAcross(column.GetRect(), false, candidate.Rows.start, candidate.Rows.end);
    CColumnSplitPoint cut;
    cut.Rows = candidate.Rows;
    cut.IsHard = candidate.IsHard;
    // For a region that isn't a rectangle the cut shrinks to what the column really has in these
    // rows, so objects beside it aren't taken as crossed.
    cut.Rect = column.GetRegion()->IsRectangle() ? rows : GetRegionRect(*GetIntersection(*column.GetRegion(), rows));
    Vtl::CheckInternal(!cut.Rect.IsEmpty());
    setLines(cut);
    setSeparators(cut);
    CRectangularAreasMap<const CParagraphDocumentModelObject>(paragraphsMap)
        .GetObjectsInRect(cut.Rect, cut.CrossedParagraphs);
    CRectangularAreasMap<const CWordFragment>(fragmentsMap).GetObjectsInRect(cut.Rect, cut.CrossedFragments);
    return cut;
}

// Each line is compared with the far end of the cut, because hard cuts reach one row into the
// contents. If the last line ends at 900, the final cut starts at 899; a comparison with that
// start would miss the line.
void CSplitPointCreator::setLines(CColumnSplitPoint& cut) const
{
    const auto getBottom = [](const auto& line) { return line->GetRect().bottom; };
    const auto getTop = [](const auto& line) { return line->GetRect().top; };
    // Of lines that end in the same row the first one counts.
    const auto afterTopLine = std::ranges::upper_bound(linesByBottom, cut.Rows.end, {}, getBottom);
    if (afterTopLine != linesByBottom.begin())
        cut.TopLine = *std::ranges::lower_bound(linesByBottom, getBottom(afterTopLine[-1]), {}, getBottom);
    const auto bottomLine = std::ranges::lower_bound(linesByTop, cut.Rows.start, {}, getTop);
    if (bottomLine != linesByTop.end())
        cut.BottomLine = *bottomLine;
}

void CSplitPointCreator::setSeparators(CColumnSplitPoint& cut) const
{
    // The band reaches from the middle of one line to the middle of the other, the gap only over
    // the space between them. Where a line is missing, both end at the edge of the cut itself.
    CSRect band = cut.Rect, gap = cut.Rect;
    if (cut.TopLine != nullptr) {
        band.top = static_cast<int16_t>(GetCenterY(cut.TopLine->GetRect()));
        gap.top = cut.TopLine->GetRect().bottom;
    }
    if (cut.BottomLine != nullptr) {
        band.bottom = static_cast<int16_t>(GetCenterY(cut.BottomLine->GetRect()));
        gap.bottom = cut.BottomLine->GetRect().top;
    }

    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(column.GetContent(), band, true, SK_Visible | SK_White)) {
        if (!isInColumn(column, separator.GetRect()))
            continue;
        // With a band from 100 to 140, a separator from 80 to 200 crosses, while 80 to 120 and 120
        // to 200 end there. One from 110 to 130 lies wholly inside and is in neither list.
        if (Contains(GetRows(separator.GetRect()), GetRows(band)))
            cut.CrossingSeparators.Add(separator);
        else if (separator.GetTop() < band.top ||
                 (separator.GetTop() > band.top && separator.GetBottom() > band.bottom))
            cut.EndingSeparators.Add(separator);
    }
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(column.GetContent(), gap, false, SK_Visible)) {
        if (isInColumn(column, separator.GetRect()))
            cut.SeparatorsAlong.Add(separator);
    }
    // A box that ends just above the band touches it with its last row.
    const auto isInBand = [&](int y) { return band.top <= y && y < band.bottom; };
    const CSRect reach(column.GetRect().left, band.top - 1, column.GetRect().right, band.bottom);
    for (const int index : boxesMap.FindOverlapping(reach)) {
        // A box that covers the whole band and reaches beyond it is found by the query too, but
        // has no edge here and is passed over.
        const CSRect& box = boxes[index].GetRect();
        if (isInBand(box.top) || isInBand(box.bottom))
            cut.EndingBoxes.Add(box);
    }
}

void classify(const CColumnContext& column, CColumnSplitPoints& cuts)
{
    const auto classifier =
        CClassifiersManager::GetObject()->GetClassifier(u"TextColumnAnalysis", u"TextColumnAnalysis.SplitPoint");
    const int target = classifier->GetTargetIndexAssociatedWith(u"Positive");
    for (CColumnSplitPoint& cut : cuts) {
        // A hard cut is given by the shape of the column, so it gets the best quality without
        // asking the classifier.
        if (cut.IsHard) {
            cut.Quality = CQuality::BestQuality;
        } else {
            const CSplitPointFeaturesCalculator calculator(column, cut);
            cut.Quality = classifier->EstimateProbability(
                CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet()), target);
        }
    }
}

}

CColumnSplitPoints FindColumnSplitPoints(const CColumnContext& column)
{
    CRectangularAreasMapBody obstacles;
    addObstacles(column, obstacles);
    CCandidates candidates;
    // Each connected part gets hard cuts at its own beginning and end, which keeps bands from
    // running on from one part into the next.
    for (const CRegionPtr& part : GetRegionParts(*column.GetRegion()))
        candidates.AppendArray(findCandidates(column, *part, obstacles));
    // A column with hardly any contents ends up here, its two hard cuts merged into one. Callers
    // must expect an empty result, since CArcEndsFinder insists on two cuts at least.
    if (candidates.Size() < 2)
        return {};

    const CSplitPointCreator creator(column);
    CColumnSplitPoints cuts;
    for (const CCandidate& candidate : candidates)
        cuts.Add(creator.Create(candidate));
    // The cuts come part by part, and parts may share rows. CArcEndsFinder takes a higher index
    // for a later cut, so they have to be in order of their middles.
    std::ranges::stable_sort(cuts, {}, &CColumnSplitPoint::GetMiddle);
    classify(column, cuts);
    return cuts;
}

}
