/*
 * Judges a split by the objects in its area: whether it separates things that belong together,
 * such as photographs of one row, or runs close along a table, box or inverted zone. Nearness is
 * measured against area.TextHeight, and nothing is kept between calls. The test for photographs is
 * the most involved: for a horizontal cut it looks for a row on one side whose inner gap is closed
 * by the lines on the other side.
 */
#include "CompoundPage/SplitJudges/Features/ObjectFeatures.h"

namespace Velmora::SplitFeatures {

namespace {

// Close to each other; the discs of pie charts have room for labels between them.
bool standInOneRow(const CSRect& left, const CSRect& right)
{
    // The shared rows must make up four fifths of the joint height, so unequal heights fail as
    // well as shifted ones. Rows 0-100 and 10-110 share 90 of 110, and 450 >= 440 passes. Between
    // widths of 200 and 120 the gap may be up to 60.
    return 5 * GetVertOverlap(left, right) >= 4 * (left | right).Height() &&
           2 * GetHorzGap(left, right) <= std::min(left.Width(), right.Width());
}

// Whether the lines run on across the gap, or all stand on one side of it, as a heading does. Captions are parted by
// it.
bool areClosing(const CLines& lines, CSInterval gap)
{
    const auto isOnSide = [&](bool isLeft) {
        return std::ranges::any_of(lines, [&](const CLineFragment* line) {
            return isLeft ? line->GetRect().right <= gap.end : line->GetRect().left >= gap.start;
        });
    };
    return !lines.empty() && !(isOnSide(true) && isOnSide(false));
}

// Whether photographs stand in a row on this side of a horizontal cut, with no more than captions in between, and the
// gap between them ends at the lines on the other side.
bool hasOpenRow(const CJudgedArea& area, const CSRect& side, const CSRect& cut, const CLines& linesBeyond)
{
    const int maxCaption = 6 * area.TextHeight, tolerance = area.TextHeight / 4;
    Vtl::CArray<CSRect> photos = area.GetPhotos();
    std::erase_if(photos,
        [place = Inflated(side, tolerance, tolerance)](const CSRect& photo) { return !Contains(place, photo); });
    for (auto left = photos.begin(); left != photos.end(); ++left) {
        for (auto right = left + 1; right != photos.end(); ++right) {
            const CSInterval gap(left->right, right->left);
            const CSRect row = *left | *right;
            if (gap.IsEmpty() || !standInOneRow(*left, *right) || GetVertGap(row, cut) > maxCaption ||
                !areClosing(linesBeyond, gap))
                continue;
            // Reaches from the far edge of the photographs to the cut, so it takes in the captions
            // as well. A line in there that spans the whole gap has already closed it before the
            // cut, and this pair doesn't count.
            const CSRect between(gap.start, std::min(row.top, cut.bottom), gap.end, std::max(row.bottom, cut.top));
            const auto lines = area.Objects.GetSources<CLineFragment>(between);
            if (std::ranges::none_of(
                    lines, [&](const CLineFragment* line) { return Contains(GetColumns(line->GetRect()), gap); }))
                return true;
        }
    }
    return false;
}

}

double GetPicturesShare(const CJudgedArea& area, const CPageSplit&)
{
    const long long wholeArea = GetArea(area.GetObjectsRect());
    long long picturesArea = 0;
    for (const auto* picture : area.Objects.GetSources<CPictureDocumentModelObject>(area.GetRect()))
        picturesArea += picture->GetRegion().Region->GetArea();
    // Summed picture regions can exceed the rectangle where pictures overlap; the minimum holds
    // the share at 1.
    return wholeArea == 0 ? 0 : static_cast<double>(std::min(picturesArea, wholeArea)) / static_cast<double>(wholeArea);
}

int CountClosedBoxes(const CJudgedArea& area, const CPageSplit&)
{
    return static_cast<int>(
        std::ranges::count_if(area.Objects.GetSources<CSeparatorsBox>(area.GetRect()), [&](const CSeparatorsBox* box) {
            return box->GetSidesCount() == 4 && area.Area.GetRegion()->ContainsRect(box->Rect);
        }));
}

bool PartsBoxes(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const auto getCenterAcross = [&](const CSRect& rect) {
        return GetCenter(GetExtentAcross(rect, split.IsVertical()));
    };
    const auto boxes = area.Objects.GetSources<CSeparatorsBox>(area.GetRect());
    const auto isBefore = [&](const CSeparatorsBox* box) {
        return getCenterAcross(box->Rect) < getCenterAcross(split.GetGapRect());
    };
    // A box belongs to the side where its centre lies, even if the cut runs through it. Without
    // boxes the result is false, as any_of fails on an empty list.
    return std::ranges::any_of(boxes, isBefore) && !std::ranges::all_of(boxes, isBefore);
}

bool PartsPhotosSideBySide(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect &all = area.GetRect(), &cut = split.GetGapRect();
    if (!split.IsVertical()) {
        const CSRect above(all.left, all.top, all.right, cut.top), below(all.left, cut.bottom, all.right, all.bottom);
        return hasOpenRow(area, above, cut, split.GetLinesAfterCut()) ||
               hasOpenRow(area, below, cut, split.GetLinesBeforeCut());
    }
    const Vtl::CArray<CSRect>& photos = area.GetPhotos();
    return std::ranges::any_of(photos, [&](const CSRect& left) {
        // Each photograph is compared with the far edge of the gap, so one that reaches a little
        // into the gap still counts for its side.
        return left.right <= cut.right && std::ranges::any_of(photos, [&](const CSRect& right) {
            return right.left >= cut.left && standInOneRow(left, right);
        });
    });
}

bool RunsAlongInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 2, 1);
    return std::ranges::any_of(area.Objects.GetSources<CInvertedZone>(area.GetRect()), [&](const CInvertedZone* zone) {
        return !Intersects(zone->GetRect(), gap) && GetVertGap(zone->GetRect(), gap) <= maxDistance;
    });
}

bool RunsAlongTable(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 4, 1);
    return std::ranges::any_of(area.Objects.GetSources<CTableDocumentModelObject>(area.GetRect()),
        [&](const CTableDocumentModelObject* object) {
            const CSRect& table = object->GetTable().GetRect();
            // A gap inside the table's rows has no distance to it either, so the last test is
            // needed to tell running along the table from cutting through it. The table's columns
            // must also lie within those of the gap.
            return GetVertGap(table, gap) <= maxDistance && Contains(GetColumns(gap), GetColumns(table)) &&
                   !Contains(GetRows(table), GetRows(gap));
        });
}

double GetDistanceToBox(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    double distance = -1;
    for (const CSeparatorsBox* box : area.Objects.GetSources<CSeparatorsBox>(area.GetRect())) {
        const double next = static_cast<double>(GetVertGap(box->Rect, split.GetGapRect())) / area.TextHeight;
        distance = distance < 0 ? next : std::min(distance, next);
    }
    return distance;
}

bool RunsAlongRuledTable(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 4, 1);
    return std::ranges::any_of(area.Objects.GetSources<CTableDocumentModelObject>(area.GetRect()),
        [&](const CTableDocumentModelObject* object) {
            const CTableRecord& table = object->GetTable();
            // Only the distance between columns is measured; whether the table shares rows with
            // the gap isn't asked.
            return GetHorzGap(table.GetRect(), gap) <= maxDistance &&
                   !Contains(GetColumns(table.GetRect()), GetColumns(gap)) && table.Structure->IsFullyRuled();
        });
}

bool RunsAlongSideOfInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect place = Inflated(split.GetGapRect(), area.TextHeight / 2, 0) & area.GetRect();
    // A zone may fall short of the gap's height by two text heights and a pixel: with a place 500
    // high and text height 20 it needs at least 459.
    const int minHeight = place.Height() - (2 * area.TextHeight + 1);
    return std::ranges::any_of(area.Objects.GetObjects(PAT_InvertedZone, place), [&](const CPageAreaObject* object) {
        const CSRect common = object->GetRect() & place;
        if (common.Height() < minHeight)
            return false;
        // A shaped zone may fill its rectangle only in part, so the height is measured again on
        // its own region within the place.
        const auto& zone = object->GetSource<CInvertedZone>();
        return !zone.HasShape() || GetRegionRect(*GetIntersection(*zone.OwnRegion, common)).Height() >= minHeight;
    });
}

}
