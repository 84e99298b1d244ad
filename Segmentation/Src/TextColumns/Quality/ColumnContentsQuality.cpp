/*
 * Rates a column by sorting its objects into kinds and giving each kind one quality and one
 * height, which CalculateColumnQuality then combines with the heights as weights. Paragraphs go
 * through CParagraphsJudge, which multiplies a rating of each paragraph by itself with a rating of
 * adjacent pairs. The other kinds go through rateObjects, which takes the quality that the object
 * carries or, for tables, also computes one from the grid.
 */
#include "Charts/ChartDocumentModelObject.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "Tables/TableDocumentModelObject.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// How good the members of a column are. Each kind counts by the height that it takes, and paragraphs also by how well
// they keep to the edges of the column and agree with those above and below.

namespace Velmora {

namespace {

using CParagraph = CParagraphDocumentModelObject;
using CPieces = Vtl::CArray<CQualityPerPiece>;

// Gives null for an object of another type; the loops below use that to pass over what is no
// paragraph.
const CParagraph* asParagraph(const CDocumentModelObject& object)
{
    return object.GetType() == DMOT_Paragraph ? &*Vtl::CheckedCast<CParagraph>(&object) : nullptr;
}

// The order of a and b doesn't matter. Up to the tolerance nothing is lost; from the excessive
// distance on the quality is the worst.
CQuality rateDistance(int a, int b, int tolerance, int excessive)
{
    return CalculateDescendingQuality(std::abs(a - b), tolerance, excessive);
}

// Reads the edges of the column's text once, when it is made, and keeps a reference to the column,
// which must outlive it and not change meanwhile.
class CParagraphsJudge {
public:
    explicit CParagraphsJudge(const CTextColumnDocumentModelObject& column)
        : column(column), left(column.GetTextLeft()), right(column.GetTextRight()), textWidth(right - left)
    {
    }

    CQuality Rate() const;

private:
    CQuality rateParagraphs() const;
    CQuality rateEdges(const CParagraph& paragraph) const;
    CQuality rateLeftEdge(const CParagraph& paragraph) const;
    CQuality rateRightEdge(const CParagraph& paragraph) const;
    CQuality rateNeighbours() const;
    CQuality ratePair(const CParagraph& upper, const CParagraph& lower) const;
    CQuality rateBodyAndOther(const CParagraph& body, const CParagraph& other) const;

    // Beside an incut the text gives way, so its edge there says nothing about the column's edge.
    // The search relies on the intervals of the column being sorted.
    bool isBesideLeftIncut(const CParagraph& paragraph) const
    {
        return IntersectsSortedIntervals(column.GetLeftIncutIntervals(), GetRows(paragraph.GetRect()));
    }
    bool isBesideRightIncut(const CParagraph& paragraph) const
    {
        return IntersectsSortedIntervals(column.GetRightIncutIntervals(), GetRows(paragraph.GetRect()));
    }
    bool isBesideIncut(const CParagraph& paragraph) const
    {
        return isBesideLeftIncut(paragraph) || isBesideRightIncut(paragraph);
    }

    const CTextColumnDocumentModelObject& column;
    const int left, right, textWidth; // of the column's text
};

CQuality CParagraphsJudge::Rate() const
{
    return rateParagraphs() * rateNeighbours();
}

CQuality CParagraphsJudge::rateParagraphs() const
{
    CPieces pieces;
    bool hasText = false; // above the paragraph
    for (const auto& object : column.GetObjects()) {
        const CParagraph* const paragraph = asParagraph(*object);
        if (paragraph == nullptr)
            continue;
        const bool isBlock = paragraph->GetOrigin() == TParagraphOrigin::Block;
        // A block paragraph that ends the column after other text is like a heading with nothing
        // under it. Any object after it, even a table, lifts the suspicion, and so does a column
        // whose paragraphs are all blocks, as hasText then stays false.
        const bool isHeadingOfNothing = isBlock && hasText && object == column.GetObjects().back();
        // About a third of the value that other paragraphs get.
        const CQuality place(isHeadingOfNothing ? 341 : 1024);
        pieces.Add({paragraph->GetQuality() * rateEdges(*paragraph) * place, paragraph->GetRect().Height()});
        // Set after the paragraph has been rated, so that it doesn't count as text above itself.
        hasText |= !isBlock;
    }
    return !pieces.empty() ? CQuality::CombineGeometricQualities(pieces) : CQuality::BestQuality;
}

CQuality CParagraphsJudge::rateEdges(const CParagraph& paragraph) const
{
    const TTextAlignment alignment = column.GetAlignment();
    CQuality quality = CQuality::BestQuality;
    // An edge is tested if the column's alignment has it and no incut lies on that side.
    if (HasLeftEdge(alignment) && !isBesideLeftIncut(paragraph))
        quality = quality * rateLeftEdge(paragraph);
    if (HasRightEdge(alignment) && !isBesideRightIncut(paragraph))
        quality = quality * rateRightEdge(paragraph);
    if (paragraph.GetAlignment() == TA_Center && alignment != TA_Left && alignment != TA_Right &&
        !isBesideIncut(paragraph)) {
        const int height = paragraph.GetLineHeight();
        quality = quality * rateDistance(paragraph.GetCenter(), column.GetTextCenter(), 2 * height, 5 * height);
    }
    // Keeps bad edges alone from bringing a paragraph down to the worst quality.
    return quality | CQuality(170);
}

// Body text may begin further in, but hardly further out. Other text may stick out by a part of its width.
CQuality CParagraphsJudge::rateLeftEdge(const CParagraph& paragraph) const
{
    const int height = paragraph.GetLineHeight(), width = paragraph.GetRect().Width();
    // Starting further right costs nothing here. With the column's text at 100 and 600 wide, a
    // paragraph 200 wide may start at 100 - 200 / 2 = 0 without loss, and gets the worst quality
    // at 100 - 450 = -350.
    if (paragraph.GetOrigin() != TParagraphOrigin::Body || !HasLeftEdge(paragraph.GetAlignment())) {
        return CalculateAscendingQuality<int>(
            paragraph.GetRect().left, left - 3 * std::max(width, textWidth) / 4, left - std::min(width, textWidth) / 2);
    }
    const int distance = paragraph.GetLeftEdge() - left;
    if (paragraph.GetLines().Size() > 1)
        return CFuzzyIntervalBase(-3 * height, -2 * height, 2 * height, 16 * height).GetMembership(distance);
    const int indent = std::max(4 * height, textWidth / 4);
    return CFuzzyIntervalBase(-indent, -indent / 2, indent, 2 * indent).GetMembership(distance);
}

CQuality CParagraphsJudge::rateRightEdge(const CParagraph& paragraph) const
{
    const int height = paragraph.GetLineHeight(), width = paragraph.GetRect().Width();
    // Unlike on the left, a single line of body text takes the lenient way too: it ends where its
    // words end, which tells nothing of the right edge.
    if (paragraph.GetOrigin() != TParagraphOrigin::Body || !HasRightEdge(paragraph.GetAlignment()) ||
        paragraph.GetLines().Size() == 1) {
        return CalculateDescendingQuality<int>(paragraph.GetRect().right, right + std::min(width, textWidth) / 2,
            right + 3 * std::max(width, textWidth) / 4);
    }
    // The left test for several lines, mirrored: falling short is forgiven up to 16 line heights,
    // sticking out only up to 3.
    return CFuzzyIntervalBase(-16 * height, -2 * height, 2 * height, 3 * height)
        .GetMembership(paragraph.GetRightEdge() - right);
}

CQuality CParagraphsJudge::rateNeighbours() const
{
    CQuality quality = CQuality::BestQuality;
    CPieces pieces;
    const CDocumentModelObjects& objects = column.GetObjects();
    for (int i = 1; i < objects.Size(); ++i) {
        const CParagraph *const upper = asParagraph(*objects[i - 1]), *const lower = asParagraph(*objects[i]);
        // Only direct neighbours are compared; a table or picture between two paragraphs parts
        // them.
        if (upper == nullptr || lower == nullptr)
            continue;
        const int height = std::min(upper->GetLineHeight(), lower->GetLineHeight()), end = upper->GetRect().bottom;
        // Tests whether the two overlap. If the upper ends at 500 and the smaller line height is
        // 20, a lower top of 480 or more is fine and 440 or less is the worst.
        const CQuality separation =
            CalculateAscendingQuality<int>(lower->GetRect().top, end - 3 * height, end - height);
        // Multiplied in for every pair, also beside incuts, so one bad overlap lowers the whole
        // result instead of being averaged away among the pieces.
        quality = quality * separation;
        if (!isBesideIncut(*upper) && !isBesideIncut(*lower))
            pieces.Add({ratePair(*upper, *lower) * separation, lower->GetRect().bottom - upper->GetRect().top});
    }
    // The pieces are weighted by the height that both paragraphs span together with the gap
    // between them.
    return !pieces.empty() ? CQuality::CombineQualities(pieces) * quality : quality;
}

CQuality CParagraphsJudge::ratePair(const CParagraph& upper, const CParagraph& lower) const
{
    const TParagraphOrigin upperOrigin = upper.GetOrigin(), lowerOrigin = lower.GetOrigin();
    const int upperHeight = upper.GetLineHeight(), lowerHeight = lower.GetLineHeight();
    const int height = std::max(upperHeight, lowerHeight);
    if (upperOrigin != lowerOrigin) {
        const bool isUpperBlock = upperOrigin == TParagraphOrigin::Block;
        if (isUpperBlock || lowerOrigin == TParagraphOrigin::Block) {
            // Measured between the facing lines, not the rectangles, so both paragraphs must have
            // at least one line.
            const int gap = lower.GetLines().front()->GetTop() - upper.GetLines().back()->GetBottom();
            // Below a block a smaller gap is enough than above it. With a block of line height 30
            // over text of 20, gaps from 10 to 60 are free, and 5 or 150 get no more than the
            // lower bound gives.
            const int minGap = isUpperBlock ? lowerHeight / 2 : lowerHeight;
            return CFuzzyIntervalBase(lowerHeight / 4, minGap, 2 * height, 5 * height).GetMembership(gap) |
                   CQuality(512);
        }
        // The body paragraph is passed first, whichever of the two is above. If neither is body
        // text, there is nothing to compare and a fixed doubt remains.
        return upperOrigin == TParagraphOrigin::Body   ? rateBodyAndOther(upper, lower)
               : lowerOrigin == TParagraphOrigin::Body ? rateBodyAndOther(lower, upper)
                                                       : CQuality(768);
    }

    const TTextAlignment upperAlignment = upper.GetAlignment(), lowerAlignment = lower.GetAlignment();
    const int tolerance = 2 * std::min(upperHeight, lowerHeight);
    const int width = std::min(upper.GetRect().Width(), lower.GetRect().Width());
    const int excessive = std::min(8 * height, std::max(tolerance, width / 8));
    CQuality quality = CQuality::BestQuality;
    if (upperAlignment == TA_Center && lowerAlignment == TA_Center)
        quality = rateDistance(upper.GetCenter(), lower.GetCenter(), tolerance, excessive);
    const auto isJustifiedLine = [](const CParagraph& paragraph) {
        return paragraph.GetAlignment() == TA_LeftAndRight && paragraph.GetLines().Size() == 1;
    };
    // A single line tells too little about justified edges. The quality is still the best here,
    // because such a line can't have passed the test for two centred paragraphs.
    if (isJustifiedLine(upper) || isJustifiedLine(lower))
        return quality;
    // An edge is compared if both paragraphs have it, so one aligned left and one aligned right
    // lose nothing.
    if (HasLeftEdge(upperAlignment) && HasLeftEdge(lowerAlignment))
        quality = quality * rateDistance(upper.GetLeftEdge(), lower.GetLeftEdge(), tolerance, excessive);
    if (HasRightEdge(upperAlignment) && HasRightEdge(lowerAlignment))
        quality = quality * rateDistance(upper.GetRightEdge(), lower.GetRightEdge(), tolerance, excessive);
    return quality;
}

// The other one is inset, or no rule has placed it.
CQuality CParagraphsJudge::rateBodyAndOther(const CParagraph& body, const CParagraph& other) const
{
    const TTextAlignment alignment = body.GetAlignment();
    constexpr CQuality doubtful(768);
    // Such body text has no edge to measure the other one by.
    if (alignment == TA_Undefined || alignment == TA_Center)
        return doubtful;
    if (other.GetOrigin() == TParagraphOrigin::Inset)
        return CQuality::BestQuality;
    CQuality quality = CQuality::BestQuality;
    if (HasLeftEdge(alignment))
        quality = quality * rateDistance(body.GetLeftEdge(), other.GetLeftEdge(), textWidth / 4, textWidth);
    if (HasRightEdge(alignment))
        quality = quality * rateDistance(body.GetRightEdge(), other.GetRightEdge(), textWidth / 4, textWidth);
    // The distances can't cost more than the doubt about an unaligned body does. With text 600
    // wide, a shift of 150 is still free.
    return quality | doubtful;
}

CQuality rateTable(const CTableDocumentModelObject& table, const CPagePtr& page)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    const CTableQualityCalculator calculator(structure, {.Page = page,
                                                            .Lines = structure.GetLines(),
                                                            .IsInTextColumn = true,
                                                            .AllowAnyCellShape = false,
                                                            .UseFramedWordTest = page->IsSourceImageSynthetic(),
                                                            .CheckInvertedZones = page->HasSourceObjects()});
    // However poor the grid looks, a table doesn't fall below this value.
    return std::max(calculator.CalculateQuality(TQO_Grid) * table.GetQuality(), CQuality(512));
}

// Of an object that is no paragraph.
CQuality rateObject(const CDocumentModelObject& object, const CPagePtr& page)
{
    switch (object.GetType()) {
    case DMOT_Table:
        return rateTable(*Vtl::CheckedCast<CTableDocumentModelObject>(&object), page);
    case DMOT_TableOfContents:
        return Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object)->GetQuality();
    case DMOT_Picture:
        return Vtl::CheckedCast<CPictureDocumentModelObject>(&object)->GetQuality();
    case DMOT_Screenshot:
        return Vtl::CheckedCast<CScreenshotDocumentModelObject>(&object)->GetQuality() | CQuality(256);
    case DMOT_Chart:
        return Vtl::CheckedCast<CChartDocumentModelObject>(&object)->GetQuality();
    default:
        // Types without a quality of their own, such as agglomerates of cells, add only their
        // height to the balance.
        return CQuality::BestQuality;
    }
}

using CTypes = Vtl::CEnumSet<TDocumentModelObjectType>;

CQuality rateObjects(const CDocumentModelObjects& objects, CTypes types, const CPagePtr& page)
{
    CPieces pieces;
    for (const auto& object : objects) {
        if (types.Has(object->GetType()))
            pieces.Add({rateObject(*object, page), object->GetRect().Height()});
    }
    // A kind that the column lacks gets the best quality, and getHeight gives it a height of 0.
    return !pieces.empty() ? CQuality::CombineGeometricQualities(pieces) : CQuality::BestQuality;
}

// What they take of the column. The gaps between neighbours of one type belong to them.
int getHeight(const CDocumentModelObjects& objects, CTypes types)
{
    int height = 0;
    const CDocumentModelObject* previous = nullptr;
    for (const auto& object : objects) {
        // Paragraphs at 100 to 200 and 230 to 300 count 100 + (300 - 200) = 200, the gap included.
        // A picture and a screenshot differ in type, so a gap between them isn't counted even when
        // both are asked for.
        const bool isContinued = previous != nullptr && previous->GetType() == object->GetType();
        if (types.Has(object->GetType()))
            height += object->GetRect().bottom - (isContinued ? previous->GetRect().bottom : object->GetRect().top);
        // Kept for objects of every type, so that one of another type in between ends the run.
        previous = object;
    }
    return height;
}

}

CQuality CTextColumnQualityCalculator::CalculateColumnQuality(const CTextColumnDocumentModelObject& column) const
{
    const CDocumentModelObjects& objects = column.GetObjects();
    if (objects.empty())
        return CQuality::WorstQuality;
    CPieces kinds{{CParagraphsJudge(column).Rate(), getHeight(objects, DMOT_Paragraph)}};
    // Pictures and screenshots are rated together as one kind. Objects of types named neither here
    // nor above have no influence.
    for (const CTypes types : {CTypes{DMOT_TableOfContents}, CTypes{DMOT_Table}, CTypes{DMOT_Chart},
             CTypes{DMOT_Picture, DMOT_Screenshot}, CTypes{DMOT_IndependentCellsAgglomerate}})
        kinds.Add({rateObjects(objects, types, page), getHeight(objects, types)});
    return CQuality::CombineGeometricQualities(kinds);
}

}
