/*
 * Runs the searches for the kinds of incuts that are asked for in one text column, and gathers
 * their results in one array. Both public searches build a CIncutSearch from the area, the context
 * and the options, one with the extracted lines and one with a line height alone, and hand it to
 * findIncuts. The constructor has the page split beforehand, because the stage for split points
 * reads them from the page.
 */
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"

#include "Lines/LineMeasures.h"
#include "Rxyc/RxycPage.h"
#include "Text/Paragraphs/ParagraphDropCapsCorrector.h"
#include "TextColumns/Incuts/FramedIncuts.h"
#include "TextColumns/Incuts/IncutFitting.h"
#include "TextColumns/Incuts/IncutMerging.h"
#include "TextColumns/Incuts/LeftoverGroups.h"
#include "TextColumns/Incuts/ObjectIncuts.h"
#include "TextColumns/Incuts/SeparatorIncuts.h"
#include "TextColumns/Incuts/SplitPointIncuts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

// One kind of incuts after another is sought, from the surest to the least sure. Boxes, cuts and separators propose
// candidates: white or rules that may part an incut from the text (IncutCandidates.h). What is in no line may be an
// incut itself, and is fitted into the column (IncutFitting.h). Both end at one side of the column. Last, incuts that
// belong together are merged, and those that contradict each other are dropped.

namespace Velmora {

namespace {

constexpr CIncutSearchKinds leftoverKinds{ISK_Groups, ISK_RasterComponents, ISK_PictureFragments};

// With text on one side only; where the lines aren't known, all of them.
CTextColumnIncuts findInvertedZones(const CIncutSearch& search)
{
    CTextColumnIncuts incuts;
    for (const CInvertedZone* zone : CollectObjectsInRect(*search.Content.InvertedZones, search.Rect)) {
        const CSRect& rect = zone->GetRect();
        if (!search.Area.ContainsRect(rect) ||
            std::ranges::any_of(search.FrameRects, [&](const CSRect& frame) { return Contains(frame, rect); }))
            continue;
        TIncutSide side = TIncutSide::None;
        if (search.HasLines()) {
            const auto [left, right] = search.GetSideContent(rect);
            // Text on both sides, or on neither, doesn't show where the zone belongs. Otherwise it
            // goes to the empty side: text on the right alone makes it a left incut.
            if (left.IsEmpty() == right.IsEmpty())
                continue;
            side = left.IsEmpty() ? TIncutSide::Left : TIncutSide::Right;
        }
        incuts.Add({.Rect = rect, .Side = side, .Kinds = ISK_InvertedZones, .IsInverted = true});
    }
    return incuts;
}

// A line that ends at a gap beside the group doesn't run through it.
bool runsThrough(const CLineDocumentModelObject& line, const CSRect& group)
{
    const CSRect& rect = line.GetRect();
    const int height = line.GetHeight();
    // A line that overlaps the group by less than a third of its own height only brushes it.
    if (!Intersects(rect, group) || 3 * GetVertOverlap(rect, group) < height)
        return false;
    const bool sticksOutLeft = rect.left < group.left - height;
    const bool sticksOutRight = rect.right > group.right + height;
    // If both ends stick out by more than the line's height, it runs through; if neither does, it
    // doesn't. Only a line that sticks out on one side needs a look at its gaps.
    if (sticksOutLeft == sticksOutRight)
        return sticksOutLeft;

    const int edge = sticksOutLeft ? group.left : group.right;
    // A median of -1 means that there is none, and the height stands in for it.
    const int space = line.GetMedianSpace() == -1 ? height : line.GetMedianSpace();
    const auto& words = line.GetFragments();
    // From left to right, the first gap that ends at or beyond the edge decides. If it starts
    // beyond the edge, a word covers the edge; if it is narrower than a quarter of the usual
    // space, it is no real gap. With a space of 12, a gap of 2 means that the line runs through,
    // and one of 3 that it ends there.
    for (int i = 1; i < words.Size(); ++i) {
        const int gapStart = words[i - 1]->GetRect().right, gapEnd = words[i]->GetRect().left;
        if (gapEnd >= edge)
            return gapStart > edge || 4 * (gapEnd - gapStart) < space;
    }
    // No gap reaches the edge, so the last word itself stretches across it.
    return true;
}

CTextColumnIncuts findGroups(const CIncutSearch& search, const Vtl::CArray<CSRect>& groups)
{
    CTextColumnIncuts incuts;
    for (const CSRect& group : groups) {
        const auto lines = CollectObjectsInRect(search.Lines, group);
        // A single line that runs through is enough to drop the group.
        if (std::ranges::any_of(lines, [&](const auto* line) { return runsThrough(*line, group); }))
            continue;
        if (const auto incut = FitIncut(search, ISK_Groups, group))
            incuts.Add(*incut);
    }
    return incuts;
}

// Large letters that stand beside the text, but begin no paragraph.
CTextColumnIncuts findDropCaps(const CIncutSearch& search)
{
    CTextColumnIncuts incuts;
    // This reads the extracted lines, so drop caps can only be sought in a search that was given
    // them.
    if (search.Extracted->DropCaps.empty())
        return incuts;
    // The paragraphs are built and corrected on a copy, so that the lines of the search stay as
    // they were for its caller.
    CExtractedLines lines = *search.Extracted;
    const CDocumentModelContext& context = search.Context;
    CBuiltParagraphs built = CParagraphsBuilder(*context.PageObjects).BuildParagraphs(lines);
    CParagraphDropCapsCorrector(
        search.Area, *context.PageObjects, context.Recognizer, context.Has(AF_VerticallyMirroredImage))
        .Correct(built, lines, incuts);
    return incuts;
}

CTextColumnIncuts findIncuts(const CIncutSearch& search)
{
    const CIncutSearchKinds kinds = search.Options.Kinds;
    CTextColumnIncuts incuts;
    if (kinds.Has(ISK_Frames))
        AddIncuts(search, ISK_Frames, ProposeFramedIncuts(search), incuts);
    if (kinds.Has(ISK_InvertedZones))
        incuts.AppendArray(findInvertedZones(search));
    if (kinds.Has(ISK_VerticalSplitPoints))
        AddIncuts(search, ISK_VerticalSplitPoints, ProposeIncutsAtSplitPoints(search), incuts);
    // Separators are sought together or not at all: a part of ISK_Separators alone starts no
    // search.
    if ((kinds & ISK_Separators) == ISK_Separators) {
        constexpr std::pair<TIncutSearchKind, CSeparatorKinds> separators[] = {{ISK_BlackSeparators, SK_Black},
            {ISK_DottedSeparators, SK_Dotted}, {ISK_GradientSeparators, SK_Gradient}, {ISK_WhiteSeparators, SK_White}};
        for (const auto& [kind, separatorKind] : separators)
            AddIncuts(search, kind, ProposeIncutsAtSeparators(search, separatorKind), incuts);
    }
    if (kinds.HasAny(leftoverKinds)) {
        // Grouped once, because the pictures and the groups are both drawn from the same
        // rectangles.
        const Vtl::CArray<CSRect> groups = GroupLeftovers(search);
        if (kinds.Has(ISK_RasterComponents))
            incuts.AppendArray(FindComponentIncuts(search));
        if (kinds.Has(ISK_PictureFragments))
            incuts.AppendArray(FindPictureIncuts(search, groups));
        if (kinds.Has(ISK_Groups))
            incuts.AppendArray(findGroups(search, groups));
    }
    if (kinds.Has(ISK_DropCaps))
        incuts.AppendArray(findDropCaps(search));

    // The stages append in their own order, so the sorting by top waits until all have run.
    // Merging comes before the removal of overlaps, so that parts of one incut are joined before
    // rivals are dropped.
    Vtl::QuickSort(incuts, ByTop);
    MergeStackedIncuts(search, incuts);
    RemoveOverlappingIncuts(incuts);
    return incuts;
}

}

CTextColumnIncutsFinder::CTextColumnIncutsFinder(
    const Image::IRegion& area, const CDocumentModelContext& context, CTextColumnIncutsFinderOptions options)
    : area(area), context(context), options(options)
{
    // A page is required here, so the later stages can use it without a test.
    Vtl::CheckInternal(context.GetRxycPage() != nullptr);
    context.GetRxycPage()->EnsureSplit();
}

CTextColumnIncuts CTextColumnIncutsFinder::FindIncuts(const CExtractedLines& lines) const
{
    // The median is asked for only if there are lines; otherwise the height is 0.
    const int lineHeight = lines.Lines.empty() ? 0 : GetMedianLineHeight(lines.Lines);
    return findIncuts(CIncutSearch(area, context, options, lineHeight, &lines));
}

CTextColumnIncuts CTextColumnIncutsFinder::FindIncutsWithLineHeight(int lineHeight) const
{
    // The search gets no lines, so every kind asked for must be in ISK_WithoutLines. A height of 0
    // is accepted.
    Vtl::CheckInternal(lineHeight >= 0 && (options.Kinds - ISK_WithoutLines).IsEmpty());
    return findIncuts(CIncutSearch(area, context, options, lineHeight, nullptr));
}

}
