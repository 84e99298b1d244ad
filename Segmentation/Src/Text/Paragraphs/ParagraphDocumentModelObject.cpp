/*
 * Holds the lines of a paragraph and perhaps a drop cap, and derives from them its rectangle,
 * typical sizes, edges and quality. Adding a line or setting the drop cap marks these values as
 * out of date, and Calculate renews them. Quality is a product of ratings for shape, line heights
 * and alignment, each softened so that one bad part doesn't decide alone. Lines must share the
 * paragraph's inversion and direction.
 */
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

#include "Lines/LineMeasures.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Tools/SelfRegister.h"
#include "Text/Paragraphs/AlignmentCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

Quillon::CSelfRegisterListNode paragraphIds;

// What is left of a paragraph's quality when one of its parts is the worst.
constexpr CQuality qualityWithWorstShape{170};
constexpr CQuality qualityWithWorstHeights{682}, blockQualityWithWorstHeights{512};
constexpr CQuality qualityWithWorstAlignment{682};

constexpr int maxSidewaysGapsInLineHeights = 16;

int getMeanWordSpacing(const CLineObjects& lines)
{
    int sum = 0, count = 0;
    for (const auto& line : lines) {
        // A line whose spacing is -1 is left out, so 8, -1 and 10 give 9. If none has a spacing,
        // the result is -1 as well.
        if (line->GetMedianSpace() != -1) {
            sum += line->GetMedianSpace();
            ++count;
        }
    }
    return count == 0 ? -1 : static_cast<int>(Vtl::RoundDiv(sum, count));
}

}

Vtl::CPtr<CParagraphDocumentModelObject> CParagraphDocumentModelObject::Create(const CPagePtr& source)
{
    return new CParagraphDocumentModelObject(source);
}

Vtl::CPtr<CParagraphDocumentModelObject> CParagraphDocumentModelObject::FromLine(
    Vtl::CPtr<CLineDocumentModelObject> line, TTextAlignment alignment)
{
    auto paragraph = Create(line->GetSource());
    // The flags must be set before AddLine, which checks the line against them, and the alignment
    // before Calculate, which uses it for the indent and the quality.
    paragraph->SetInverted(line->IsInverted());
    paragraph->SetVertical(line->IsVertical());
    paragraph->SetAlignment(alignment);
    paragraph->AddLine(std::move(line));
    paragraph->Calculate();
    return paragraph;
}

CParagraphDocumentModelObject::CParagraphDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_Paragraph, paragraphIds.GenerateId(), source)
{
}

void CParagraphDocumentModelObject::AddLine(Vtl::CPtr<CLineDocumentModelObject> line)
{
    checkFlags(*line);
    lines.Add(std::move(line));
    isCalculated = false;
}

void CParagraphDocumentModelObject::SetDropCap(Vtl::CPtr<CDropCapDocumentModelObject> value)
{
    dropCap = std::move(value);
    isCalculated = false;
}

void CParagraphDocumentModelObject::Calculate()
{
    // Checked once more, as flags can be set after a line was added.
    for (const auto& line : lines)
        checkFlags(*line);
    // The order matters: the edges need the sorted lines, the rectangle and the line height, and
    // the quality needs all three.
    SortLinesByBottom(lines);
    SetRect(GetBoundingRect(lines) | (dropCap ? dropCap->GetRect() : CSRect()));
    lineHeight = GetMedianLineHeight(lines);
    interlineGap = GetMedianInterlineDistance(lines);
    wordSpacing = getMeanWordSpacing(lines);
    calculateEdges();
    quality = calculateQuality();
    isCalculated = true;
}

// Replaces the calculated edges but leaves the indent and the quality alone. The next Calculate
// overwrites them.
void CParagraphDocumentModelObject::SetEdges(int left, int right, int newCenter)
{
    Vtl::CheckInternal(0 <= left && left <= newCenter && newCenter <= right);
    leftEdge = left;
    rightEdge = right;
    center = newCenter;
}

void CParagraphDocumentModelObject::RemoveDropCap()
{
    dropCap = nullptr;
    SetRect(GetBoundingRect(calculated().lines));
    // The quality has to be renewed: the rectangle may have shrunk, and lines that stood beside
    // the letter are now held against the edge again.
    quality = calculateQuality();
}

void CParagraphDocumentModelObject::checkFlags(const CLineDocumentModelObject& line) const
{
    Vtl::CheckInternal(line.IsInverted() == isInverted && line.IsVertical() == isVertical);
}

void CParagraphDocumentModelObject::calculateEdges()
{
    firstLineIndent = 0;
    leftEdge = rightEdge = center = -1;
    if (lines.empty())
        return;
    // One line leaves no lefts or rights to take a median of.
    if (lines.Size() == 1) {
        takeEdgesFrom(lines[0]->GetRect());
        return;
    }

    // The first line may be indented, the last one short.
    Vtl::CArray<int> lefts, rights, centers{GetCenterX(lines[0]->GetRect())};
    // The lefts skip the first line and the rights skip the last. Lines that start at 130, 100,
    // 102 and 100 thus give a left edge of 100 and an offset of 30.
    for (int i = 1; i < lines.Size(); ++i) {
        lefts.Add(lines[i]->GetRect().left);
        rights.Add(lines[i - 1]->GetRect().right);
        centers.Add(GetCenterX(lines[i]->GetRect()));
    }
    leftEdge = GetMedian(std::move(lefts));
    rightEdge = GetMedian(std::move(rights));
    center = GetMedian(std::move(centers));

    const int offset = lines[0]->GetRect().left - leftEdge;
    // The three medians are taken independently, so the centre may fall outside the edges. Then
    // the whole rectangle serves, without an indent. Otherwise an offset of 30 is an indent at a
    // line height of 24, but not at 40. It is negative if the first line juts out.
    if (center <= leftEdge || center >= rightEdge)
        takeEdgesFrom(GetRect());
    else if (HasLeftEdge(alignment) && std::abs(offset) > lineHeight)
        firstLineIndent = offset;
}

void CParagraphDocumentModelObject::takeEdgesFrom(const CSRect& bounds)
{
    leftEdge = bounds.left;
    rightEdge = bounds.right;
    center = GetCenterX(bounds);
}

CQuality CParagraphDocumentModelObject::calculateQuality() const
{
    CQuality result = CQuality::BestQuality;
    if (lines.empty())
        return result;
    result = result * (rateShape() | qualityWithWorstShape);
    result = result * (rateLineHeights() |
                          (origin == TParagraphOrigin::Block ? blockQualityWithWorstHeights : qualityWithWorstHeights));
    // A single line has nothing to be aligned with, and an undefined alignment promises nothing
    // that could be checked.
    if (lines.Size() > 1 && alignment != TA_Undefined)
        result = result * (rateAlignment() | qualityWithWorstAlignment);
    return result;
}

// Good lines that stand one below the other.
CQuality CParagraphDocumentModelObject::rateShape() const
{
    const auto along = [this](int i) { return GetExtentAlong(lines[i]->GetRect(), isVertical); };
    const int length = GetExtentAlong(GetRect(), isVertical).Length();
    Vtl::CArray<CQualityPerPiece> pieces;
    pieces.Reserve(lines.Size());
    // Starts at the full length, so that a paragraph of one line isn't rated down for a short
    // line.
    int shortestButLast = length, sidewaysGaps = 0;
    for (int i = 0; i < lines.Size(); ++i) {
        pieces.Add({lines[i]->GetQuality(), along(i).Length()});
        if (i + 1 < lines.Size()) {
            shortestButLast = std::min(shortestButLast, along(i).Length());
            sidewaysGaps += GetGap(along(i), along(i + 1));
        }
    }

    CQuality result = CQuality::CombineQualities(pieces);
    // A short line ends a centred paragraph. The ramp starts below zero, so that even the shortest leaves three fifths.
    if (alignment == TA_Center)
        result = result * CalculateAscendingQuality(shortestButLast, -(length / 2), length / 3);
    // With a line height of 20, sideways gaps of up to 20 in total cost nothing, and at 320 the
    // rating is at its lowest.
    return result * CalculateDescendingQuality(sidewaysGaps, lineHeight, maxSidewaysGapsInLineHeights * lineHeight);
}

CQuality CParagraphDocumentModelObject::rateLineHeights() const
{
    using CBand = CFuzzyIntervalBase<int>;
    const int h = lineHeight;
    const bool isArabic = GetSource()->GetLanguageInfo()->GetLanguageGroup() == Glossaro::LG_Arabic;
    // For a height of 20 the lines fit fully from 15 to 25 and not at all beyond 10 and 40. Arabic
    // gets a wider band, from 10 to 30 with limits at 5 and 80. The ratings are multiplied, so
    // several odd lines add up.
    const CBand band = isArabic ? CBand(h / 4, h / 2, 3 * h / 2, 4 * h) : CBand(h / 2, 3 * h / 4, 5 * h / 4, 2 * h);
    CQuality result = CQuality::BestQuality;
    for (const auto& line : lines)
        result = result * band.GetMembership(line->GetHeight());
    return result;
}

CQuality CParagraphDocumentModelObject::rateAlignment() const
{
    // The letter pushes lines away from the left edge alone, so other alignments are judged by all
    // lines.
    if (!dropCap || !HasLeftEdge(alignment))
        return CAlignmentCalculator(isVertical, lines).GetAlignmentQuality(alignment);

    // Lines that make room for the drop cap are where they should be. Were they held against the left edge, the
    // paragraph would rate below a reading that tears it apart under the letter. The first one may start anywhere.
    CLineObjects judged{lines[0]};
    // Copying starts at the second line because the first is in the list already. If all the
    // others stand beside the letter, the first is judged alone.
    std::copy_if(lines.begin() + 1, lines.end(), std::back_inserter(judged), [this](const auto& line) {
        return !Intersects(GetExtentAcross(dropCap->GetRect(), isVertical), line->GetRange());
    });
    return CAlignmentCalculator(isVertical, judged).GetAlignmentQuality(alignment);
}

}
