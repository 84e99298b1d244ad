// The borders and cuts part the words of the area into groups. A group belongs to the column whose contours it touches,
// or else it stands between the columns.

#include "MultiColumn/StructureFinder/ColumnsLayoutBuilder.h"

#include "FoundLayout/FoundBlock.h"
#include "Text/Regions/RegionFormer.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Words that no border or cut parts from each other. A group goes to one column as a whole, or
// becomes an incut if its column stays -1.
struct CWordsGroup {
    CDivisionWordPointers Words;
    Vtl::CArray<CSRect> ExtraRects = {}; // of marks and rules beside the words
    // Stays as findGroups sets it. Attached marks and rules don't widen it, so they have no effect
    // on what is attached later.
    CSRect Rect;                         // around the words
    bool IsCutOut = false;               // it interrupts the columns
    int Column = -1;                     // -1: none
};
using CWordsGroups = Vtl::CArray<CWordsGroup>;

// Serves a single call of Build, since the groups pile up in its fields. It keeps references to
// the area and the columns, which must outlive it.
class CColumnsLayoutBuilder {
public:
    CColumnsLayoutBuilder(const CColumnsArea& area, const Vtl::CArray<CColumnBounds>& columns)
        : area(area), content(area.GetContent()), columns(columns)
    {
    }

    std::optional<CColumnsLayout> Build(CSInterval body)
    {
        findGroups();
        // Columns can't share a group, so with fewer groups than columns claimGroups would fail
        // anyway.
        if (groups.Size() < columns.Size())
            return std::nullopt;
        // Must come before claimGroups, which passes over the groups marked here.
        markCutOutGroups();
        if (!claimGroups())
            return std::nullopt;
        // The three attaching steps add rectangles to the groups, so they must be done before
        // createLayout turns these into regions.
        attachMarks();
        attachVerticalRules();
        attachFreeRules();
        CColumnsLayout layout = createLayout();
        return isBodyCovered(layout, body) ? std::optional(std::move(layout)) : std::nullopt;
    }

private:
    void findGroups()
    {
        // Contours and cuts of all columns are used at once, for a group must end at the borders
        // of the neighbours too.
        CDivisionPaths borders;
        for (const CColumnBounds& column : columns) {
            for (const CSideContour* const contour : {&column.LeftContour, &column.RightContour})
                for (const CContourPiece& piece : *contour)
                    borders.Add(piece.Path);
            borders.AppendArray(column.CutsFromAbove);
            borders.AppendArray(column.CutsFromBelow);
        }
        for (CDivisionWordPointers& words : area.Adjacency->FindGroups(borders)) {
            // The size before the Add below is the index of the group it adds.
            for (const CDivisionWord* const word : words)
                groupsOfWords.Set(word, groups.Size());
            groups.Add({.Words = words, .Rect = GetBoundingRect(words)});
        }
    }
    // Needs a word that findGroups has put into a group. findOnlyGroup, which starts from the
    // words of the area, uses Find and skips those without one.
    CWordsGroup& getGroup(const CDivisionWord& word) { return groups[groupsOfWords[&word]]; }

    // What is under a cut from above, or over one from below. Where both cuts run along the same boundary, beside
    // something narrower than the column, there is nothing between them.
    void markCutOutGroups()
    {
        for (const CColumnBounds& column : columns) {
            for (const bool isBelow : {true, false}) {
                const CDivisionPaths& cuts = isBelow ? column.CutsFromAbove : column.CutsFromBelow;
                const CDivisionPaths& oppositeCuts = isBelow ? column.CutsFromBelow : column.CutsFromAbove;
                for (const CDivisionPath& cut : cuts) {
                    for (const CDivisionGraphEdge* const edge : cut) {
                        // Picks the lower word for a cut from above and the upper one for a cut
                        // from below. If a cut from above runs between a line at 100 and a picture
                        // at 150, the group of the picture is marked. Where a cut passes between
                        // words side by side, neither is above the other, so those boundaries are
                        // left out.
                        const bool isFirstLower = edge->FirstWord.GetRect().top > edge->SecondWord.GetRect().top;
                        if (edge->IsBetweenStackedWords() && !runsAlong(oppositeCuts, *edge))
                            getGroup(isFirstLower == isBelow ? edge->FirstWord : edge->SecondWord).IsCutOut = true;
                    }
                }
            }
        }
    }
    static bool runsAlong(const CDivisionPaths& paths, const CDivisionGraphEdge& boundary)
    {
        // Compares the words by address and in order. Cuts of both kinds run from the left contour
        // to the right one.
        return std::ranges::any_of(paths, [&](const CDivisionPath& path) {
            return std::ranges::any_of(path, [&](const CDivisionGraphEdge* edge) {
                return &edge->FirstWord == &boundary.FirstWord && &edge->SecondWord == &boundary.SecondWord;
            });
        });
    }

    // False: two columns want the same group, or one gets none.
    bool claimGroups()
    {
        // A column owns what lies to the right of its left contour and to the left of its right
        // contour. Where a left contour runs between words that start at 100 and 400, it claims
        // the group of the word at 400; the same boundary in the right contour of the column
        // before claims the word at 100.
        for (int i = 0; i < columns.Size(); ++i) {
            bool hasGroup = false;
            for (const bool isRightWord : {true, false}) {
                for (const CContourPiece& piece : isRightWord ? columns[i].LeftContour : columns[i].RightContour) {
                    // At a gap something interrupts the contour, so the words there don't show
                    // what the column owns.
                    if (piece.Kind != CContourPiece::K_Path)
                        continue;
                    for (const CDivisionGraphEdge* const edge : piece.Path) {
                        if (!edge->IsBetweenWordsSideBySide())
                            continue;
                        const bool isFirstRight = edge->FirstWord.GetRect().left > edge->SecondWord.GetRect().left;
                        CWordsGroup& group = getGroup(isFirstRight == isRightWord ? edge->FirstWord : edge->SecondWord);
                        if (group.IsCutOut)
                            continue;
                        // Happens when words hang together across a border: the first column has
                        // claimed their group and the second one meets it again.
                        if (group.Column != -1 && group.Column != i)
                            return false;
                        group.Column = i;
                        hasGroup = true;
                    }
                }
            }
            if (!hasGroup)
                return false;
        }
        return true;
    }

    // The only group with words in the place that count. Null: there is none, or several.
    template<class TFilter>
    CWordsGroup* findOnlyGroup(const CSRect& place, const TFilter& counts)
    {
        CWordsGroup* only = nullptr;
        for (const CDivisionWord* const word : CollectObjectsInRect(area.Words, place)) {
            // Words without a group, or turned down by the filter, don't make the choice
            // ambiguous. Several words of one group don't either.
            const int* const index = groupsOfWords.Find(word);
            if (index == nullptr || !counts(*word, groups[*index]))
                continue;
            if (only != nullptr && only != &groups[*index])
                return nullptr;
            only = &groups[*index];
        }
        return only;
    }

    void attachMarks()
    {
        for (const CSRect& mark : area.Marks) {
            // A word height of 20 gives 30 pixels to the left and right, and 15 above and below. A
            // mark near two groups goes to neither and ends up in no region.
            const CSRect place = Inflated(mark, 3 * area.WordHeight / 2, 3 * area.WordHeight / 4);
            if (CWordsGroup* const group = findOnlyGroup(place, [](const auto&, const auto&) { return true; }))
                group->ExtraRects.Add(mark);
        }
    }

    // Such as the rules of a table or the frame of a box.
    void attachVerticalRules()
    {
        const int height = area.WordHeight;
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, area.Rect, true, SK_Visible)) {
            const CSRect& rect = rule.GetRect();
            if (rule.GetQuality() < CQuality(513) || !area.Region->ContainsRect(rect))
                continue;
            // A horizontal rule may end a little before it.
            const CSRect place = Inflated(rect, 3 * height / 2, 0), widePlace = Inflated(place, height / 2, height / 2);
            // Horizontal rules count in the whole wide place, other words just where they reach
            // the narrower one. So a line of text shortly above the end of the rule doesn't get in
            // the way.
            CWordsGroup* const group = findOnlyGroup(widePlace, [&](const CDivisionWord& word, const CWordsGroup&) {
                const bool isHorzRule = word.Kind == DWK_Separator && word.GetRect().Width() > word.GetRect().Height();
                return isHorzRule || Intersects(word.GetRect(), place);
            });
            if (group == nullptr)
                continue;
            // With a word height of 20 and a group from 100 to 500, the rule must lie between 140
            // and 460.
            const bool isInside = Contains(GetColumns(Inflated(group->Rect, -2 * height, 0)), GetColumns(rect));
            const bool sticksOut = rect.top <= group->Rect.top - height || rect.bottom >= group->Rect.bottom + height;
            // A rule inside the group may be longer than the words, as in a table with empty rows.
            // One at its side must end less than a word height beyond them.
            if (isInside || !sticksOut)
                group->ExtraRects.Add(rect);
        }
    }

    void attachFreeRules()
    {
        for (const CSeparatorVariant rule : area.FreeRules) {
            const CSRect& rect = rule.GetRect();
            if (!area.Region->ContainsRect(rect))
                continue;
            // The group must be hardly wider than the rule. At a word height of 10, a rule from
            // 200 to 300 takes groups within 180 to 320, and wider ones nearby are ignored.
            const CSInterval reach = GetColumns(Inflated(rect, 2 * area.WordHeight, 0));
            CWordsGroup* const group = findOnlyGroup(Inflated(rect, 0, 3 * area.WordHeight),
                [&](const CDivisionWord&, const CWordsGroup& g) { return Contains(reach, GetColumns(g.Rect)); });
            if (group != nullptr)
                group->ExtraRects.Add(rect);
        }
    }

    CColumnsLayout createLayout() const
    {
        CRegions regions;
        for (const CWordsGroup& group : groups) {
            Vtl::CArray<CSRect> rects = group.ExtraRects;
            for (const CDivisionWord* const word : group.Words)
                rects.AppendArray(word->GetRects());
            regions.Add(CreateRegionFromSRects(rects));
        }

        const int resolution = content.GetResolution();
        const CRegionFormer former(*area.Region, resolution);
        CColumnsLayout layout;
        // One region for each column, so that the index of a column is also its place in the
        // layout.
        for (int i = 0; i < columns.Size(); ++i)
            layout.Columns.Add(CreateEmptyRegion());
        for (int i = 0; i < groups.Size(); ++i) {
            // Each formed region replaces the bare one of its group, so later groups have to keep
            // clear of the full shape of earlier ones. Its own region is taken out, or it would be
            // its own obstacle.
            CRegions others = regions;
            others.DeleteAt(i);
            regions[i] = former.FormRegion(
                {regions[i]}, others, {.Margin = CFoundBlock::GetTextMargin(resolution), .SimplifyFarObstacles = true});
            // A column may have several groups, such as those above and below a picture that
            // interrupts it.
            if (groups[i].Column != -1)
                layout.Columns[groups[i].Column]->UniteWith(*regions[i]);
            else
                layout.Incuts.Add(regions[i]);
        }
        return layout;
    }

    // Nothing of the body stands above or below all columns.
    static bool isBodyCovered(const CColumnsLayout& layout, CSInterval body)
    {
        CSInterval rows;
        for (const CRegionPtr& column : layout.Columns)
            rows = GetHull(rows, GetRows(GetRegionRect(*column)));
        // For a body from 300 to 600 and columns from 350 to 700, the part above is 300 to 350.
        // The part below would run from 700 to 600, so it is empty and is skipped. An incut from
        // 310 to 340 then rejects the layout.
        const CSInterval above(body.start, std::min(body.end, rows.start)),
            below(std::max(body.start, rows.end), body.end);
        return std::ranges::none_of(layout.Incuts, [&](const CRegionPtr& incut) {
            const CSInterval incutRows = GetRows(GetRegionRect(*incut));
            return (!above.IsEmpty() && Intersects(incutRows, above)) ||
                   (!below.IsEmpty() && Intersects(incutRows, below));
        });
    }

    const CColumnsArea& area;
    const CPageContent& content;
    const Vtl::CArray<CColumnBounds>& columns;
    CWordsGroups groups;
    // Holds indices rather than pointers, which stay valid while the array of groups grows.
    Vtl::CMap<const CDivisionWord*, int> groupsOfWords;
};

}

std::optional<CColumnsLayout> BuildColumnsLayout(
    const CColumnsArea& area, const Vtl::CArray<CColumnBounds>& columns, CSInterval body)
{
    return CColumnsLayoutBuilder(area, columns).Build(body);
}

}
