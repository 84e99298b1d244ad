/*
 * Handles requisites set in a ruled box that one vertical divider splits in two.
 * FindRequisitesFrame picks a box, looks for its divider and demands a seal on it; its result is
 * what ReadFramedRequisites takes to read the text of both halves and the rows between them. Boxes
 * are built from black rules or, failing that, with the help of gradient edges, but the divider
 * must have black in it either way.
 */
#include "BusinessPages/Requisites/FramedRequisites.h"

#include "Separators/SeparatorsBoxesBuilder.h"
#include "Tables/TableAnalyzer.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// With all sides that separators were joined to, in a box or not.
struct CFrames {
    CSeparatorsBoxes Boxes;
    CSeparatorsBoxSides Sides;
};

// Where black rules close no frame, edges of tinted areas may do so.
CFrames findFrames(const CRequisitesPage& page)
{
    const CPageContent& content = *page.Context.PageObjects->GetContent();
    const Vtl::rational textHeight = PixelsToPoints(page.TextHeight, content.GetResolution());
    CSeparatorsBoxesBuilder builder(*page.Context.GetRegion(), content.GetResolution());
    // The limits are in points, like the converted text height: for text of 10 points a box must
    // be at least 160 wide and 40 high.
    CSeparatorsBoxesParams params{
        .MinBoxWidth = 16 * textHeight, .MinBoxHeight = 4 * textHeight, .ShouldKeepCrossedBoxes = true};
    CFrames frames;
    builder.CollectSeparatorsInArea(content, SK_Black, TAreaFit::Inside);
    frames.Boxes = builder.BuildBoxes(params, &frames.Sides);
    if (frames.Boxes.empty()) {
        params.MaxGap = 2 * textHeight;
        builder.CollectSeparatorsInArea(content, SK_Gradient, TAreaFit::Inside);
        // The first attempt has filled the sides already. Left in place, they could make one
        // divider count twice, and findDivider gives up on a second one.
        frames.Sides.clear();
        frames.Boxes = builder.BuildBoxes(params, &frames.Sides);
    }
    return frames;
}

// Null: there is none, or more than one.
const CSeparatorsBoxSide* findDivider(const CFrames& frames, const CSeparatorsBox& box, int textHeight)
{
    // A divider may stick out of the box by one text height above or below, but must keep three
    // clear of its inner edges. With a text height of 20 and inner columns 100-900, it has to lie
    // within 160-840.
    const CSInterval rows(box.Rect.top - textHeight, box.Rect.bottom + textHeight);
    const CSInterval inside = GetColumns(box.GetInnerRect());
    const CSeparatorsBoxSide* divider = nullptr;
    for (const CSeparatorsBoxSide& side : frames.Sides) {
        const CSInterval place(side.Rect.left - 3 * textHeight, side.Rect.right + 3 * textHeight);
        if (side.Separators.empty() || !side.Separators[0].IsVertical() || !side.GetKinds().HasAny(SK_Black) ||
            !Contains(rows, GetRows(side.Rect)) || !Contains(inside, place) || box.HasSeparator(side.Separators[0]))
            continue;
        // A second candidate would mean three columns or more, which cannot be read as two sides.
        if (divider != nullptr)
            return nullptr;
        divider = &side;
    }
    return divider;
}

Vtl::CPtr<CTableStructure> findRows(const CRequisitesPage& page, const CSRect& frame)
{
    return CTableAnalyzer({.Rect = frame,
                              .Page = page.Context.PageObjects,
                              .Recognizer = page.Context.Recognizer,
                              .Lines = page.AllLines})
        .Analyze(TM_ExplicitSeparators);
}

}

std::optional<CRequisitesFrame> FindRequisitesFrame(const CRequisitesPage& page, const CSealsAndSignatures& seals)
{
    // This comes first because without a seal the search for boxes would be wasted.
    if (std::ranges::none_of(seals, &CSealSignatureDocumentModelObject::IsSeal))
        return std::nullopt;
    const CFrames frames = findFrames(page);
    if (frames.Boxes.empty())
        return std::nullopt;
    const CSeparatorsBox* lowest = &frames.Boxes[0];
    for (const CSeparatorsBox& box : frames.Boxes) {
        // A box replaces the chosen one only if it starts below its end. After one at rows
        // 100-300, a box at 350-500 is taken, while one at 250-500 is not.
        if (box.Rect.top > lowest->Rect.bottom)
            lowest = &box;
    }
    const CSeparatorsBoxSide* divider = findDivider(frames, *lowest, page.TextHeight);
    // A seal elsewhere on the page is not enough, and signatures do not count.
    const bool hasSeal = std::ranges::any_of(
        seals, [&](const auto& seal) { return seal->IsSeal() && Intersects(seal->GetRect(), lowest->Rect); });
    return divider != nullptr && hasSeal ? std::optional(CRequisitesFrame{*lowest, divider->Rect}) : std::nullopt;
}

CRequisitesBlock ReadFramedRequisites(
    const CRequisitesPage& page, const CRequisitesFrame& frame, const CSealsAndSignatures& seals)
{
    const CSRect &box = frame.Box.Rect, inside = frame.Box.GetInnerRect();
    // The divider belongs to neither half: inner columns 100-900 with a divider at 480-483 give
    // 100-480 and 483-900.
    CSRect left = inside, right = inside;
    left.right = frame.Divider.left;
    right.left = frame.Divider.right;
    CRequisitesColumnsText text =
        ReadRequisitesColumns(page, {Image::CreateRegion(left), Image::CreateRegion(right)}, {seals, seals});
    if (text.Lines[0].empty() || text.Lines[1].empty())
        return {};

    // The split point takes its rows from the box, so it spans the full frame even where the
    // divider stops short or sticks out.
    const Vtl::CPtr<CSplitPoint> middle = new CSplitPoint(
        /*isVertical*/ true, {frame.Divider.left, box.top, frame.Divider.right, box.bottom}, SPT_Explicit);
    const Vtl::CPtr<CRequisitesDocumentModelObject> object = new CRequisitesDocumentModelObject(
        box, middle, std::move(text.Lines[0]), std::move(text.Lines[1]), page.Context.PageObjects);
    object->SetFrame(frame.Box);
    // Rows are optional: if no table is found, the object is returned without row split points.
    if (const auto table = findRows(page, box))
        object->SetRowSplitPoints(table->GetGrid());
    return {object, std::move(text.Leftovers)};
}

}
