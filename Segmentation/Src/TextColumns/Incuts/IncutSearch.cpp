/*
 * Prepares what the search steps ask of an area and answers their common questions about it. The
 * constructor gathers the words, the frames if a kind needs them, and the extracted lines with
 * their leftovers. The objects beside a rectangle are looked up in a map that holds their
 * addresses, so the extracted lines must outlive the search.
 */
#include "TextColumns/Incuts/IncutSearch.h"

#include "TextColumns/Incuts/FramedIncuts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CIncutSearch::CIncutSearch(const Image::IRegion& area, const CDocumentModelContext& context,
    const CTextColumnIncutsFinderOptions& options, int lineHeight, const CExtractedLines* extracted)
    : Area(area),
      Rect(GetRegionRect(area)),
      Context(context),
      Content(*context.PageObjects->GetContent()),
      Options(options),
      LineHeight(lineHeight),
      Extracted(extracted)
{
    for (const CWordFragment* word : CollectObjectsInRect(*Content.WordFragments, Rect)) {
        if (Area.ContainsRect(word->GetRect())) // a drawing, too, is measured by its rectangle
            Words.Add(word);
    }
    if (options.Kinds.HasAny({ISK_Frames, ISK_InvertedZones}))
        FrameRects = CollectIncutFrames(*context.GetRxycPage(), area);
    if (extracted == nullptr)
        return;

    // Specks below half a line height in both directions are kept out of the map only; as
    // leftovers they stay in the collection. Drop caps are added whatever their size.
    const auto addIfLarge = [&](const CWordFragment& word) {
        if (std::max(word.GetRect().Width(), word.GetRect().Height()) >= LineHeight / 2)
            sideContent.AddObject(&word);
    };
    for (const auto& line : extracted->Lines) {
        Lines.Add(line);
        for (const auto& word : line->GetFragments())
            addIfLarge(*word);
    }
    for (const auto& dropCap : extracted->DropCaps)
        sideContent.AddObject(&*dropCap);
    for (const auto& fragment : extracted->LeftoverFragments) {
        Leftovers.Add(fragment);
        addIfLarge(*fragment);
    }
    RejectedStrips = extracted->RejectedStrips;
    // Empty strips go first, then those that touch or overlap are united, which leaves the
    // intervals disjoint for the tests on sorted intervals.
    DeleteEmptyIntervals(RejectedStrips);
    UniteCloseIntervals(RejectedStrips, 0);
}

int CIncutSearch::PointsToPixels(int points) const
{
    return Velmora::PointsToPixels(points, Content.GetResolution());
}

bool CIncutSearch::IsWidthAllowed(int width) const
{
    return Options.MinIncutWidth <= width && width <= Options.MaxIncutWidth;
}

CIncutSearch::CSideContent CIncutSearch::GetSideContent(const CSRect& rect) const
{
    Vtl::CheckInternal(HasLines());
    CSideContent content;
    for (const int i : sideContent.FindOverlapping(CSRect(Rect.left, rect.top, Rect.right, rect.bottom))) {
        const CSRect& object = sideContent.GetObjects()[i]->GetRect();
        // An object must lie wholly in the rows: beside rows 100 to 200, one from 190 to 210 is
        // ignored. Each side ends up as one rectangle around its content, gaps included.
        if (Contains(GetRows(rect), GetRows(object))) {
            content.Left |= object & GetStripBeside(rect, S_Left, Rect.left);
            content.Right |= object & GetStripBeside(rect, S_Right, Rect.right);
        }
    }
    return content;
}

CSRect CIncutSearch::GetRectAtSide(const CSRect& rect, TIncutSide side) const
{
    const CSInterval rows = GetIntersection(GetRows(Rect), GetRows(rect));
    // Any side but Left is treated as Right, so callers have to sort out None themselves.
    return side == TIncutSide::Left ? CSRect(Rect.left, rows.start, rect.right, rows.end)
                                    : CSRect(rect.left, rows.start, Rect.right, rows.end);
}

bool CIncutSearch::IsDominatedByFragment(const CSRect& rect) const
{
    long long totalArea = 0, largestArea = 0;
    int height = 0;
    for (const CWordFragment* fragment : CollectObjectsInRect(*Content.WordFragments, rect)) {
        const CSRect& own = fragment->GetRect();
        if (!Contains(rect, own))
            continue;
        totalArea += GetArea(own);
        if (GetArea(own) > largestArea) {
            largestArea = GetArea(own);
            height = std::max(height, own.Height());
        }
    }
    // Of 9000 pixels in all, the largest fragment must have more than 6001. Without any fragment 0
    // > 1 fails, so an empty rectangle is never dominated.
    return largestArea > 2 * totalArea / 3 + 1 && height >= 7 * rect.Height() / 8 - 1;
}

}
