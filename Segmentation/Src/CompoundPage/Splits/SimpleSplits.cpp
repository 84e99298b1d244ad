/*
 * Finds straight cuts by projecting the rectangles of whatever must not be cut onto one axis and
 * taking the gaps between them. The obstacles are collected once and serve both directions. In
 * each direction the gaps are first merged over small doubtful text, and what remains is turned
 * into splits. Horizontal cuts are finished before vertical ones, which gives the result its
 * order.
 */
#include "CompoundPage/Splits/SimpleSplits.h"

#include "CompoundPage/Splits/PageSimpleSplit.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

bool overlapsOneOf(const CSRect& rect, const CPageAreaObjects& objects)
{
    return std::ranges::any_of(
        objects, [&](const CPageAreaObject* object) { return Intersects(rect, object->GetRect()); });
}

// Only pictures of their own shape can go: they are then what is drawn in the boxes, or the boxes themselves.
bool liesInBoxes(const CPageAreaObject& picture, const CPageAreaObjects& boxes)
{
    // A picture without a shape stays an obstacle, however much of it lies in boxes.
    if (!picture.HasShape())
        return false;
    // The sum is 64 bits wide because ten times the area of a region of some 215 million pixels no
    // longer fits into 32.
    long long areaInBoxes = 0;
    for (const CPageAreaObject* box : boxes)
        areaInBoxes += GetAreaInRect(picture, box->GetRect());
    // Nine tenths are enough: of 1000 pixels 900 must lie in boxes, 899 are too few.
    return 10 * areaInBoxes >= 9 * picture.OwnRegion->GetArea();
}

// What a gap can't run through. Of things found in one place as several types the surest one counts.
Vtl::CArray<CSRect> collectObstacles(const CPageArea& area, CPageAreaObjectTypes types, int resolution)
{
    const auto collect = [&](CPageAreaObjectTypes some) {
        return area.GetObjects().GetObjects(
            types & some, area.GetRect(), CPageAreaLineFilter::WithoutSpecks(resolution));
    };
    const CPageAreaObjects tables = collect(PAT_Table);
    CPageAreaObjects boxes = collect(PAT_SeparatorsBox), textures = collect(PAT_TextureArea),
                     pictures = collect(PAT_Picture);
    // This comes before the pictures are judged, so a box that gave way to a table can't remove a
    // picture as well. A box that reaches out of the table stays.
    std::erase_if(boxes, [&](const CPageAreaObject* box) {
        return std::ranges::any_of(
            tables, [&](const CPageAreaObject* table) { return Contains(table->GetRect(), box->GetRect()); });
    });
    // For a texture mere overlap is enough to go, while a box must lie wholly in a table.
    std::erase_if(textures, [&](const CPageAreaObject* texture) {
        return overlapsOneOf(texture->GetRect(), tables) || overlapsOneOf(texture->GetRect(), boxes);
    });
    std::erase_if(pictures, [&](const CPageAreaObject* picture) { return liesInBoxes(*picture, boxes); });

    // The judged types are left out of the general collection, or the objects erased above would
    // come back through it. Separators are dropped even if the caller asks for them.
    constexpr CPageAreaObjectTypes neverObstacles(PAT_Separator),
        judged{PAT_Table, PAT_SeparatorsBox, PAT_TextureArea, PAT_Picture};
    Vtl::CArray<CSRect> obstacles;
    for (const CPageAreaObjects& objects :
        {collect(AllPageAreaObjects - judged - neverObstacles), tables, boxes, textures, pictures}) {
        for (const CPageAreaObject* object : objects)
            obstacles.Add(object->GetRect());
    }
    return obstacles;
}

// Puts neighbouring gaps together when only little, doubtful text stands between them.
class CGapsMerger {
public:
    CGapsMerger(const CPageArea& area, const CPageContent& content, int languageGroup, bool areVertical)
        : area(area),
          resolution(content.GetResolution()),
          areVertical(areVertical),
          textHeight(std::min(area.GetTextHeight(), area.GetRoot().GetTextHeight())),
          minGap(textHeight / (Glossaro::IsRichDiacriticsLanguageGroup(languageGroup) ? 2 : 5))
    {
    }

    // Until no two gaps can be merged any more.
    void Merge(CIntervals& gaps) const
    {
        // A merged gap is wider and may now reach a neighbour that its narrow half could not,
        // hence the repeated passes. With text height 10 and minGap 2, the gaps 0-10, 15-19 and
        // 22-32 first become 0-10 and 15-32, since 5 pixels of distance are too many for a gap of
        // 4. The next pass joins them to 0-32. An empty list never enters the loop.
        for (int count = 0; count != gaps.Size();) {
            count = gaps.Size();
            int last = 0;
            for (int i = 1; i < count; ++i) {
                if (canMerge(gaps[last], gaps[i]))
                    gaps[last].end = gaps[i].end;
                else
                    gaps[++last] = gaps[i];
            }
            gaps.SetSize(last + 1);
        }
    }

private:
    bool canMerge(CSInterval first, CSInterval second) const
    {
        const int distance = second.start - first.end, narrowerGap = std::min(first.Length(), second.Length());
        // The strip between the gaps may be no wider than the narrower gap, nor than two thirds of
        // the text height: for height 10 a strip of 6 passes (18 against 20), one of 7 does not.
        if (narrowerGap < minGap || distance > narrowerGap || 3 * distance > 2 * textHeight)
            return false;

        constexpr CQuality maxDoubtfulQuality(716);
        const CSRect strip = ReplaceAcross(area.GetRect(), areVertical, first.end, second.start);
        int textLength = 0;
        for (const CPageAreaObject* object :
            area.GetObjects().GetObjects({PAT_Line, PAT_SeparatorsBox, PAT_InvertedZone}, strip,
                CPageAreaLineFilter::WithoutSpecks(resolution))) {
            // What also reaches out of the strip neither forbids the merge nor adds to the text
            // length.
            if (!Contains(strip, object->GetRect()))
                continue;
            // The type is tested first, so that only lines are asked for a line fragment. A box or
            // an inverted zone in the strip forbids the merge.
            if (object->GetType() != PAT_Line ||
                object->GetSource<CLineFragment>().GetTextQuality() > maxDoubtfulQuality)
                return false;
            textLength += GetExtentAlong(object->GetRect(), areVertical).Length();
        }
        return textLength <= 2 * textHeight;
    }

    const CPageArea& area;
    const int resolution;
    const bool areVertical;
    // Members are initialized in the order of their declaration, and minGap is computed from
    // textHeight, so textHeight must stay before it.
    const int textHeight, minGap;
};

}

CPageSplits FindSimpleSplits(
    const CDocumentModelContext& context, const CPageArea& area, CPageAreaObjectTypes obstacleTypes)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const int languageGroup = context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
    const Vtl::CArray<CSRect> obstacles = collectObstacles(area, obstacleTypes, content.GetResolution());
    CPageSplits splits;
    for (const bool isVertical : {false, true}) {
        // With text height 10 an area must be more than 80 pixels wide to be cut vertically, but
        // only more than 20 high to be cut horizontally.
        const int minTextHeights = isVertical ? 8 : 2;
        if (GetExtentAcross(area.GetRect(), isVertical).Length() <= minTextHeights * area.GetTextHeight())
            continue;
        CIntervals gaps = FindProjectionGaps(obstacles, !isVertical);
        CGapsMerger(area, content, languageGroup, isVertical).Merge(gaps);
        for (const CSInterval gap : gaps) {
            auto split = std::make_unique<CPageSimpleSplit>(area, content, gap, isVertical);
            if (!split->GetGapRect().IsEmpty())
                splits.Add(std::move(split));
        }
    }
    return splits;
}

}
