/*
 * Runs the kinds of evidence for tables over one region and returns the rectangles they suggest.
 * FindWithLines sets up a CTableSearch, gives it lines, and lets each family that the parameters
 * allow add to its list; rules come first, then columns, white separators and white rectangles.
 * Repeated places and, in source text, those that match a picture are taken out at the end.
 * FindTableColumns is a separate way in that yields only the columns of text and remembers them by
 * the lines they came from.
 */
#include "Tables/Hypotheses/TableHypothesesFinder.h"

#include "Separators/RectsIndex.h"
#include "Separators/UnderlineExpert.h"
#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Tables/Hypotheses/RegionLines.h"
#include "Toolset/Src/AnalysisCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The entry holds on to its lines, so their address cannot pass to other lines while it serves as
// the key.
struct CTextColumns {
    Vtl::CPtr<const CLineFragments> Lines;
    bool IsInTextColumn;
    CTableColumns Columns;
};
CAnalysisCache<CTextColumns> columnsCache;

// The rules in the search rectangle for which the expert finds a line of text that they underline;
// -1 means there is none. Needs the lines of the search to be set.
Vtl::CArray<CSRect> findUnderlines(const CTableSearch& search)
{
    Vtl::CArray<CTextRectInfo> lines;
    for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, search.Rect))
        lines.Add(CTextRectInfo(*line));
    const CUnderlineExpert expert(search.Content);
    Vtl::CArray<CSRect> underlines;
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(search.Content, search.Rect, false, SK_Ruled))
        if (expert.FindUnderlinedRect(rule, lines) != -1)
            underlines.Add(rule.GetRect());
    return underlines;
}

// The white beside the blanks of a form parts no columns.
void removeGapsBesideUnderlines(CTableSearch& search)
{
    // Without text the line height is -1, which is no width for the strips below.
    if (search.WhiteSeparators.empty() || search.LineHeight == -1)
        return;
    const CRectsIndex underlines(findUnderlines(search), std::identity());
    // A gap goes when the strip one line height wide on its left or on its right meets two or more
    // underlines. A single one is not enough, as a heading may be underlined too.
    std::erase_if(search.WhiteSeparators, [&](CSeparatorVariant gap) {
        const auto hasUnderlinesBeside = [&](TSide side, int x) {
            return underlines.Find(GetStripBeside(gap.GetRect(), side, x)).size() > 1;
        };
        return hasUnderlinesBeside(S_Left, gap.GetLeft() - search.LineHeight) ||
               hasUnderlinesBeside(S_Right, gap.GetRight() + search.LineHeight);
    });
}

// The first of equal rectangles stays, so a place found by several families keeps the source of
// the one that ran earliest.
void removeRepeated(CTableHypotheses& hypotheses)
{
    CTableHypotheses unique;
    for (const CTableHypothesis& hypothesis : hypotheses)
        if (std::ranges::find(unique, hypothesis.Rect, &CTableHypothesis::Rect) == unique.end())
            unique.Add(hypothesis);
    hypotheses = std::move(unique);
}

// Whether a large picture of the source document reaches just as far, up and down or to both sides.
bool isPicture(const CTableSearch& search, const CSRect& rect)
{
    // Without text there is no line height, and 5 points stand in for it.
    const int height = search.LineHeight != -1 ? search.LineHeight : PointsToPixels(5, search.Content.GetResolution());
    const auto isClose = [height](CSInterval a, CSInterval b) {
        return std::abs(a.start - b.start) <= height && std::abs(a.end - b.end) <= height;
    };
    // With a height of 20 pixels, the picture must measure at least 100 both ways, and both its
    // ends must lie within 20 of those of the rectangle, either in rows or in columns.
    return std::ranges::any_of(
        CollectObjectsInRect(*search.Content.WordFragments, rect), [&](const CWordFragment* word) {
            const CSRect& picture = word->GetRect();
            return word->TextQuality == CQuality::WorstQuality && word->IsXPicture() &&
                   std::min(picture.Width(), picture.Height()) >= 5 * height &&
                   (isClose(GetRows(picture), GetRows(rect)) || isClose(GetColumns(picture), GetColumns(rect)));
        });
}

}

CTableHypothesesFinder::CTableHypothesesFinder(
    const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page, const CTableHypothesesFinderParams& params)
    : region(region), page(page), params(params)
{
    // -1 stands for any size; zero and other negative numbers are refused.
    Vtl::CheckInternal(params.MinGroupSize == -1 || params.MinGroupSize > 0);
}

void CTableHypothesesFinder::AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& separators)
{
    extraWhiteSeparators.AppendArray(separators);
}

void CTableHypothesesFinder::AddTableColumns(const CTableColumns& columns)
{
    tableColumns.AppendArray(columns);
}

CTableHypotheses CTableHypothesesFinder::Find() const
{
    return FindWithLines(nullptr);
}

CTableHypotheses CTableHypothesesFinder::FindWithLines(const Vtl::CPtr<const CLineFragments>& lines) const
{
    CTableSearch search(*region, page, params);
    // Must come before the families and the removal of gaps, which read the lines and their
    // height. Lines built here are broken only at the separators that the search found itself, as
    // the extra ones join it later.
    search.SetLines(lines);
    if (!params.SkipSeparatorHypotheses) {
        FindByRuleGroups(search);
        FindByParallelRules(search);
    }
    if (!params.IsSeparatorsOnly) {
        for (const CWhiteSeparator* separator : extraWhiteSeparators)
            search.WhiteSeparators.Add(separator);
        // Runs after the extra separators are added, so that they are sifted as well, and before
        // the families that use the white ones.
        removeGapsBesideUnderlines(search);
        if (!params.SkipColumnHypotheses)
            FindByTableColumns(search, tableColumns);
        if (params.IsExtendedSearch && !params.SkipWhiteSeparatorHypotheses)
            FindByWhiteSeparators(search);
        if (params.IsExtendedSearch && !params.SkipWhiteRectHypotheses && !search.IsFull())
            FindByWhiteRects(search);
    }
    removeRepeated(search.Found);
    if (search.IsSourceText)
        std::erase_if(search.Found, [&](const CTableHypothesis& found) { return isPicture(search, found.Rect); });
    // Found is a member of a local object, so without the move it would be copied.
    return std::move(search.Found);
}

CTableColumns CTableHypothesesFinder::FindTableColumns(
    const Image::IRegion& region, const CPagePtr& page, bool isInTextColumn)
{
    CTableSearch search(region, page);
    // Needed even when the columns are known, since the lines are the key. They match by pointer,
    // so a hit depends on the cache of region lines handing out the same object again.
    search.SetLines();
    // The same text gives the same lines, so they tell whether its columns are known.
    const CTextColumns* const known = columnsCache.Find(
        [&](const CTextColumns& text) { return text.Lines == search.Lines && text.IsInTextColumn == isInTextColumn; });
    if (known != nullptr)
        return known->Columns;
    const CTableColumns columns = BuildColumns(*page, *search.Lines, /*allowDifferentWidths*/ isInTextColumn);
    columnsCache.Add({search.Lines, isInTextColumn, columns});
    return columns;
}

void CTableHypothesesFinder::CreateCache()
{
    CreateRegionLinesCache();
    columnsCache.Create();
}

void CTableHypothesesFinder::DestroyCache()
{
    // The other way round from CreateCache, as the columns are kept with lines from the other
    // cache.
    columnsCache.Destroy();
    DestroyRegionLinesCache();
}

}
