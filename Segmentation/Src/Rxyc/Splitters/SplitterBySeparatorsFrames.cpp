/*
 * Cuts a block by the frames that its separators form, using one kind of frame per call. Simple
 * and corner frames are cut out as children, and the rest of the block stays together. The other
 * kinds divide the block into columns, whose borders may step sideways from one separator to
 * another. Split picks the kind, and a CFramesCutter gathers children and split points in its
 * record and shares out the words last.
 */
#include "Rxyc/Splitters/SplitterBySeparatorsFrames.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Separators/Frames/SeparatorsFramesBuilder.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

// From the row Top on, a border follows the centre of the separator.
struct CTurn {
    int Top;
    CSeparatorVariant Separator;
};

// A staircase from the top of the block to its bottom.
struct CBorder {
    struct CStep {
        CSInterval Rows;
        int X;
    };

    Vtl::CArray<CStep> Steps;
    int MinX = INT_MAX, MaxX = INT_MIN;
    Vtl::CPtr<const CSplitPoint> SplitPoint;
};

// What a frame ends the column on its left with, and begins that on its right.
struct CFrameBorders {
    CBorder Left, Right;
};

// Makes the children of one block from its frames.
class CFramesCutter {
public:
    explicit CFramesCutter(const CRxycBlock& block) : block(block), rect(block.GetRect()) {}

    // Both cutting methods move the record out at the end, so a cutter serves for one cut; hence
    // the &&.
    template<class TFrame>
    CRxycSplitRecord CutOut(const Vtl::CArray<TFrame>& frames) &&;
    template<class TFrame>
    CRxycSplitRecord CutIntoColumns(Vtl::CArray<TFrame> frames) &&;

private:
    // The child takes the frame's whole rectangle, the same that CutOut removes from the rest.
    void addInside(const CSimpleSeparatorsFrame& frame) { addBetween(frame, frame.GetRect()); }
    void addInside(const CSeparatorsPair& frame) { addBetween(frame, frame.GetInnerRect()); }
    // A zigzag gives one border for both sides, with no room between.
    void addInside(const CZigzagSeparatorsFrame&) {}
    void addInside(const CCornerSeparatorsFrame& frame);
    void addBetween(const CSeparatorsPair& pair, const CSRect& place);
    void addColumn(const CBorder* left, const CBorder* right);

    CFrameBorders makeBorders(const CExtendedSeparatorsFrame& frame);
    CFrameBorders makeBorders(const CShiftedSeparatorsFrame& frame);
    CFrameBorders makeBorders(const CZigzagSeparatorsFrame& frame);
    CBorder makeBorder(const Vtl::CArray<CTurn>& turns);
    Vtl::CPtr<CSplitPoint> addSplitPoint(CSeparatorVariant separator);

    const CRxycBlock& block;
    const CSRect rect;
    CRxycSplitRecord record;
};

template<class TFrame>
CRxycSplitRecord CFramesCutter::CutOut(const Vtl::CArray<TFrame>& frames) &&
{
    Vtl::CArray<CSRect> cutouts;
    for (const TFrame& frame : frames) {
        addInside(frame);
        cutouts.Add(frame.GetRect());
    }
    DistributeWordFragmentsWithRest(block, record, cutouts);
    return std::move(record);
}

template<class TFrame>
CRxycSplitRecord CFramesCutter::CutIntoColumns(Vtl::CArray<TFrame> frames) &&
{
    // From left to right, because each inner column lies between the right border of one frame and
    // the left border of the next.
    Vtl::QuickSort(frames, ByLeft);
    for (const TFrame& frame : frames)
        addInside(frame);

    std::optional<CBorder> previous;
    for (const TFrame& frame : frames) {
        CFrameBorders borders = makeBorders(frame);
        addColumn(previous ? &*previous : nullptr, &borders.Left);
        previous = std::move(borders.Right);
    }
    // Needs at least one frame, or previous would be empty here; Split checks that before the
    // call.
    addColumn(&*previous, nullptr);
    DistributeWordFragments(block, record);
    return std::move(record);
}

void CFramesCutter::addInside(const CCornerSeparatorsFrame& frame)
{
    // At a top left corner, the vertical separator bounds the child on the right and the
    // horizontal one at the bottom, while left and top keep the block's own split points.
    CBoundingSplitPoints bounds = block.Bounds;
    bounds[IsLeftCorner(frame.Corner) ? S_Right : S_Left] = addSplitPoint(frame.Vertical);
    bounds[IsTopCorner(frame.Corner) ? S_Bottom : S_Top] = addSplitPoint(frame.Horizontal);
    record.AddChild(block, frame.Rect, bounds);
}

void CFramesCutter::addBetween(const CSeparatorsPair& pair, const CSRect& place)
{
    const CSRect inside = place & rect;
    if (inside.IsEmpty())
        return;
    CBoundingSplitPoints bounds;
    bounds[S_Left] = addSplitPoint(pair.Left);
    bounds[S_Right] = addSplitPoint(pair.Right);
    record.AddChild(block, inside, bounds);
}

// Without a border the column reaches to that side of the block.
void CFramesCutter::addColumn(const CBorder* left, const CBorder* right)
{
    // The column first reaches to the farthest step of each border, and cut-outs then take back
    // what lies beyond the other steps. With a border at x 100 above and 120 below, the column on
    // its right starts at 100 and loses 100 to 120 in the lower rows; the one on its left ends at
    // 120 and loses that strip in the upper rows.
    CSRect column = rect;
    CBoundingSplitPoints bounds = block.Bounds;
    Vtl::CArray<CSRect> cutouts;
    if (left != nullptr) {
        column = column & CSRect(left->MinX, rect.top, rect.right, rect.bottom);
        bounds[S_Left] = left->SplitPoint;
        for (const auto& [rows, x] : left->Steps)
            cutouts.Add({left->MinX, rows.start, x, rows.end});
    }
    if (right != nullptr) {
        column = column & CSRect(rect.left, rect.top, right->MaxX, rect.bottom);
        bounds[S_Right] = right->SplitPoint;
        for (const auto& [rows, x] : right->Steps)
            cutouts.Add({x, rows.start, right->MaxX, rows.end});
    }
    std::erase_if(cutouts, [](const CSRect& cutout) { return cutout.IsEmpty(); });
    if (!column.IsEmpty())
        record.AddChild(block, column, bounds).AddCutouts(cutouts);
}

CFrameBorders CFramesCutter::makeBorders(const CExtendedSeparatorsFrame& frame)
{
    const CSInterval overlap = frame.GetOverlap();
    const auto makeBorderAlong = [&](CSeparatorVariant side) {
        // Above and below the overlap both borders follow the same separator, so the neighbouring
        // columns meet there; in between they part to their own sides.
        return makeBorder({{rect.top, frame.Top}, {overlap.start, side}, {overlap.end, frame.Bottom}});
    };
    return {makeBorderAlong(frame.Left), makeBorderAlong(frame.Right)};
}

// Both go from the upper separator to the lower one, each keeping to its own where both run.
CFrameBorders CFramesCutter::makeBorders(const CShiftedSeparatorsFrame& frame)
{
    const CSInterval overlap = frame.GetOverlap();
    const CSeparatorVariant upper = frame.IsLeftUpper ? frame.Left : frame.Right;
    const CSeparatorVariant lower = frame.IsLeftUpper ? frame.Right : frame.Left;
    const auto makeBorderAlong = [&](CSeparatorVariant side) {
        // If the upper separator ends at row 60 and the lower one starts at row 40, the border
        // along the upper turns at 60 and the border along the lower at 40. Between these rows
        // they stand apart, elsewhere they coincide.
        return makeBorder({{rect.top, upper}, {side == upper ? overlap.end : overlap.start, lower}});
    };
    return {makeBorderAlong(frame.Left), makeBorderAlong(frame.Right)};
}

CFrameBorders CFramesCutter::makeBorders(const CZigzagSeparatorsFrame& frame)
{
    const CBorder border = makeBorder(
        {{rect.top, frame.Upper}, {frame.Middle.GetTop(), frame.Middle}, {frame.Middle.GetBottom(), frame.Lower}});
    // The two copies share one split point, which thus bounds the columns on both sides of the
    // line.
    return {border, border};
}

CBorder CFramesCutter::makeBorder(const Vtl::CArray<CTurn>& turns)
{
    CBorder border;
    CSplitPointPieces pieces;
    for (int i = 0; i < turns.Size(); ++i) {
        // A turn lasts until the next one begins, the last to the bottom of the block. The tops
        // must ascend strictly, or the check below fails on an empty run of rows.
        const CSInterval rows(turns[i].Top, i + 1 < turns.Size() ? turns[i + 1].Top : rect.bottom);
        Vtl::CheckInternal(!rows.IsEmpty());
        const int x = turns[i].Separator.GetCenterX();
        border.Steps.Add({rows, x});
        border.MinX = std::min(border.MinX, x);
        border.MaxX = std::max(border.MaxX, x);
        pieces.Add(CreateSplitPointPiece(turns[i].Separator));
    }
    border.SplitPoint = record.SplitPoints.emplace_back(new CSplitPoint(/*isVertical*/ true, std::move(pieces)));
    return border;
}

Vtl::CPtr<CSplitPoint> CFramesCutter::addSplitPoint(CSeparatorVariant separator)
{
    return record.SplitPoints.emplace_back(new CSplitPoint(separator.IsVertical(), CreateSplitPointPiece(separator)));
}

}

CRxycSplitRecord CRxycSplitterBySeparatorsFrames::Split() const
{
    // Every frame has a vertical separator. Most blocks have none, and are spared measuring their text.
    if (!HasSeparatorsInRect(block.GetContent(), block.GetRect(), /*isVertical*/ true, options.SeparatorKinds))
        return {};

    CSeparatorsFramesBuilder builder(block.GetRegion(), block.GetWordFragments(), block.GetTextHeight());
    builder.AddSeparators(block.GetContent(), options.SeparatorKinds);
    const CSeparatorsFrames frames = builder.BuildFrames(options.FrameKinds);

    // The order of these tests is the order of preference: the first kind that has frames is used
    // and the others are ignored.
    if (!frames.Simple.empty())
        return CFramesCutter(block).CutOut(frames.Simple);
    if (!frames.Corner.empty())
        return CFramesCutter(block).CutOut(frames.Corner);
    if (!frames.Extended.empty())
        return CFramesCutter(block).CutIntoColumns(frames.Extended);
    if (!frames.Shifted.empty())
        return CFramesCutter(block).CutIntoColumns(frames.Shifted);
    if (!frames.Zigzag.empty())
        return CFramesCutter(block).CutIntoColumns(frames.Zigzag);
    return {};
}

}
