/*
 * Rates a candidate for a text line by how well its words fit the range that it claims. Once the
 * flags and the range are set, fragments are added, and Calculate sorts them, narrows the range to
 * what they cover, measures the spaces and derives the quality. A single word or another object
 * can also be rated against the range on its own. The tolerances for words are multiples of the
 * line's height and depend on the script. The range runs across the line, so that of a vertical
 * line counts columns.
 */
#include "Lines/LineDocumentModelObject.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <numeric>

namespace Velmora {

namespace {

using namespace Glossaro;
using CPixelBand = CFuzzyIntervalBase<int>;

Quillon::CSelfRegisterListNode lineIds;

constexpr int minQualityOfSureWord = 947;
constexpr int qualityPerWeightUnit = 256; // in means over the words, which so weigh 0 to 4
constexpr CQuality qualityWithWidestSpace{682};

// A length is fine up to Low, and impossible from High on.
struct CLimit {
    int Low, High;

    CQuality Rate(int length) const { return CalculateDescendingQuality(length, Low, High); }
};

// In pixels: the height of a word, and how far it reaches above and below the range of its line.
struct CWordLimits {
    CLimit Height, UpperOverhang, LowerOverhang;
};

CWordLimits getWordLimits(int languageGroup, bool isSourceText, int h)
{
    if (isSourceText)
        return {{3 * h, 5 * h}, {7 * h / 5, 7 * h / 2}, {h, 5 * h / 2}};
    switch (languageGroup) {
    case LG_Arabic:
        return {{4 * h, 6 * h}, {2 * h, 3 * h}, {9 * h / 5, 2 * h}};
    case LG_Burmese:
        return {{3 * h, 7 * h / 2}, {2 * h, 5 * h / 2}, {9 * h / 5, 2 * h}};
    case LG_Japanese:
    case LG_Chinese:
    case LG_Korean:
        return {{5 * h / 2, 3 * h}, {h, 3 * h}, {h, 3 * h / 2}};
    case LG_Thai:
    case LG_Vietnamese:
        return {{2 * h, 3 * h}, {h, 5 * h / 2}, {h, 3 * h / 2}};
    default:
        return {{2 * h, 3 * h}, {h, 3 * h}, {h, 3 * h / 2}};
    }
}

// Where across the line a word may start and end.
struct CPositionBands {
    CPixelBand Start, End;
};

CPositionBands getPositionBands(
    int languageGroup, bool isSourceText, bool isSynthetic, CSInterval range, bool isSureWord)
{
    const int top = range.start, bottom = range.end, h = range.Length();
    const auto heights = [h](int numerator, int denominator) {
        return (numerator * h + denominator / 2) / denominator;
    };
    // Where the inner and outer limits coincide, the rating drops at once instead of fading: a
    // word may not start past bottom or end short of top.
    if (isSourceText)
        return {{top - 3 * h, top - 2 * h, bottom, bottom}, {top, top, bottom + 2 * h, bottom + 3 * h}};
    if (languageGroup == LG_Arabic || languageGroup == LG_Burmese)
        return {{top - 2 * h, top - heights(3, 2), bottom, bottom},
            {bottom - heights(1, 2), bottom - heights(1, 3), bottom + heights(3, 2), bottom + 2 * h}};
    if (isSynthetic)
        return {{top - heights(7, 4), top - heights(3, 2), top + heights(5, 8), bottom},
            {top, bottom - heights(5, 8), bottom + heights(3, 4), bottom + heights(3, 2)}};
    if (languageGroup == LG_Thai || languageGroup == LG_Vietnamese)
        return {{top - heights(19, 12), top - heights(4, 3), top + heights(11, 24), top + heights(5, 6)},
            {bottom - heights(5, 6), bottom - heights(11, 24), bottom + heights(7, 12), bottom + heights(4, 3)}};
    // For the range 100 to 120 a word fits fully if it starts at 80 to 103 and ends at 117 to 125.
    // It is out if it starts before 75 or past 110, or ends before 110 or past 140, which becomes
    // 142 for a sure word.
    return {{top - heights(5, 4), top - h, top + heights(1, 8), top + heights(1, 2)},
        {bottom - heights(1, 2), bottom - heights(1, 8), bottom + heights(1, 4),
            bottom + (isSureWord ? heights(11, 10) : h)}};
}

CPixelBand toPixels(const CLineDocumentModelObject::CBand& band, int origin, int lineHeight)
{
    // Halves go up. Done by hand, since a product of rationals would be reduced first.
    const auto place = [&](const Vtl::rational& heights) {
        // Adding half a divisor before the division rounds, and the remainder test turns
        // truncation into a floor for negative values. Half of 5 rows gives 12 / 4 = 3; -3/4 of 5
        // rows gives -26 / 8, cut to -3 and then lowered to -4.
        const long long dividend = 2 * heights.Numerator() * lineHeight + heights.Denominator();
        const long long divisor = 2 * heights.Denominator();
        return origin + static_cast<int>(dividend / divisor - (dividend % divisor < 0));
    };
    return {place(band.OuterStart), place(band.InnerStart), place(band.InnerEnd), place(band.OuterEnd)};
}

// The fragments are ordered along the line.
CLineSpaces calculateSpaces(const CLineDocumentModelObject::CFragments& fragments, bool isVertical, int lineHeight)
{
    Vtl::CArray<int> spaces;
    int end = GetExtentAlong(fragments.front()->GetRect(), isVertical).end;
    for (const auto& fragment : fragments) {
        const CSInterval extent = GetExtentAlong(fragment->GetRect(), isVertical);
        if (extent.start - end > lineHeight / 2)
            spaces.Add(extent.start - end);
        // The furthest end so far counts, so a short fragment that lies within the extent of a
        // long one opens no false space behind it.
        end = std::max<int>(end, extent.end);
    }
    if (spaces.empty())
        return {0, 0, 0, 0};

    std::ranges::sort(spaces);
    const auto isCloseToNext = [&](int i) { return spaces[i] * 5 / 2 >= spaces[i + 1]; };
    const int last = spaces.Size() - 1;
    // The regular spaces are the run around the middle in which each is at most two and a half
    // times the one before. From 12, 14, 15, 16 and 90 it takes the first four: median 15, sum 57,
    // while Max stays 90.
    int low = last / 2, high = low;
    while (low > 0 && isCloseToNext(low - 1))
        --low;
    while (high < last && isCloseToNext(high))
        ++high;
    return {.Max = spaces[last],
        .RegularMedian = spaces[(low + high + 1) / 2],
        .RegularCount = high - low + 1,
        .RegularSum = std::accumulate(spaces.begin() + low, spaces.begin() + high + 1, 0)};
}

// Means of the words' sides across the line, in which the surer words count more.
class CMeanExtent {
public:
    void Add(CSInterval extent, CQuality textQuality)
    {
        Vtl::CheckInternal(!textQuality.IsUndefined());
        // A word of quality 100 rounds to weight 0 and leaves the means alone; one of 400 counts
        // twice, one of 947 four times.
        const long long wordWeight = Vtl::RoundDiv(textQuality.Value(), qualityPerWeightUnit);
        weight += wordWeight;
        starts += wordWeight * extent.start;
        ends += wordWeight * extent.end;
    }

    int GetWeight() const { return static_cast<int>(weight); }
    int GetStart() const { return mean(starts); }
    int GetEnd() const { return mean(ends); }
    int GetLength() const { return mean(ends - starts); }

private:
    // Needs a weight above zero, which calculateQuality checks first.
    int mean(long long sum) const { return static_cast<int>(Vtl::RoundDiv(sum, weight)); }

    long long weight = 0, starts = 0, ends = 0;
};

// The more words there are, the closer to the side of the range their mean must come.
CQuality rateMeanSide(int mean, int side, const CLimit& overhang, int weight)
{
    // At weight 40 an overhang of 20 to 60 shrinks to 10 and 31, from weight 128 on to 2 and 8.
    // The added pixel keeps the outer limit beyond the inner one when both divide to the same
    // number.
    const int strictness = std::clamp(weight / 16, 1, 8);
    const int inner = overhang.Low / strictness, outer = overhang.High / strictness + 1;
    return CPixelBand(side - outer, side - inner, side + inner, side + outer).GetMembership(mean);
}

}

Vtl::CPtr<CLineDocumentModelObject> CLineDocumentModelObject::Create(const CPagePtr& source)
{
    return new CLineDocumentModelObject(source);
}

CLineDocumentModelObject::CLineDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_Line, lineIds.GenerateId(), source),
      languageGroup(source->GetLanguageInfo()->GetLanguageGroup()),
      isSourceText(source->GetLanguageInfo()->TextType == Corvaine::TT_Source),
      isSynthetic(source->IsSourceImageSynthetic())
{
}

// The copy has the range and the flags of the line but no fragments, spaces or quality, so it
// needs its own AddFragment and Calculate.
Vtl::CPtr<CLineDocumentModelObject> CLineDocumentModelObject::CreateEmptyCopy() const
{
    auto copy = Create(GetSource());
    copy->SetRect(GetRect());
    copy->top = top;
    copy->bottom = bottom;
    copy->isInverted = isInverted;
    copy->isVertical = isVertical;
    copy->isNumeralLine = isNumeralLine;
    return copy;
}

int CLineDocumentModelObject::GetInterlineDistance(const CLineDocumentModelObject& next) const
{
    Vtl::CheckInternal(bottom <= next.bottom);
    // Ranges that touch or overlap still count as one row apart, so the result stays positive.
    return std::max(next.top - bottom, 1);
}

CQuality CLineDocumentModelObject::CalculateWordFragmentQuality(
    const CWordFragment& fragment, bool useFragmentQuality) const
{
    const int height = GetHeight();
    const CSInterval across = GetExtentAcross(fragment.GetRect(), isVertical);
    if (across.start > bottom + height || across.end < top - height)
        return CQuality::WorstQuality;

    CQuality result = CalculateAscendingQuality(fragment.GetRect().Width(), 0, height / 3) *
                      getWordLimits(languageGroup, isSourceText, height).Height.Rate(across.Length());
    if (useFragmentQuality)
        result = result * fragment.TextQuality;
    if (result == CQuality::WorstQuality)
        return result;
    if (isSourceText && fragment.HasKernel())
        result = result * QualityOfRatio(GetOverlap(GetRange(), {fragment.KernelStart, fragment.KernelEnd}), height);

    const CPositionBands bands = getPositionBands(
        languageGroup, isSourceText, isSynthetic, GetRange(), fragment.TextQuality >= minQualityOfSureWord);
    return bands.Start.GetMembership(across.start) * bands.End.GetMembership(across.end) * result;
}

// The first band is laid out from top and the second from bottom, both in line heights, so the
// same bands serve lines of any size.
CQuality CLineDocumentModelObject::CalculateFitQuality(
    const CRectangularArea& object, const CBand& topBand, const CBand& bottomBand) const
{
    const CSInterval across = GetExtentAcross(object.GetRect(), isVertical);
    return toPixels(topBand, top, GetHeight()).GetMembership(across.start) *
           toPixels(bottomBand, bottom, GetHeight()).GetMembership(across.end);
}

void CLineDocumentModelObject::SetVertRange(int newTop, int newBottom)
{
    Vtl::CheckInternal(newTop < newBottom);
    top = newTop;
    bottom = newBottom;
}

// The flags must be set beforehand, since the fragment has to match them. Rectangle, spaces and
// quality stay as they were until the next Calculate, which also drops repetitions.
void CLineDocumentModelObject::AddFragment(Vtl::CPtr<const CWordFragment> fragment)
{
    Vtl::CheckInternal(fragment->IsInverted == isInverted && fragment->IsVertical == isVertical);
    fragments.Add(std::move(fragment));
    isCalculated = false;
}

void CLineDocumentModelObject::Calculate(bool skipPositionCheck)
{
    isPositionCheckOff = skipPositionCheck;
    // Comes before the spaces, which need the order, and the quality, in which a repeated fragment
    // would count twice.
    sortFragments();
    SetRect(GetBoundingRect(fragments));
    // The range can only shrink here. Words that reach from 95 to 118 cut a range of 100 to 120
    // down to 100 to 118, and the ratings below use the new height.
    const CSInterval range = GetIntersection(GetRange(), GetExtentAcross(GetRect(), isVertical));
    if (range.IsEmpty()) {
        top = bottom = -1;
        spaces = {};
        quality = CQuality::WorstQuality;
    } else {
        SetVertRange(range.start, range.end);
        spaces = calculateSpaces(fragments, isVertical, GetHeight());
        quality = isNumeralLine ? CQuality::BestQuality : calculateQuality();
    }
    isCalculated = true;
}

void CLineDocumentModelObject::sortFragments()
{
    if (isVertical)
        Vtl::QuickSort(fragments, CCompareBySides<&CSRect::top, &CSRect::left, &CSRect::bottom, &CSRect::right>());
    else
        Vtl::QuickSort(fragments, CCompareBySides<&CSRect::left, &CSRect::top, &CSRect::right, &CSRect::bottom>());

    // Another fragment with the same rectangle may stand between a fragment and its repetition.
    for (int i = fragments.Size() - 1; i > 0; --i) {
        for (int j = i - 1; j >= 0 && fragments[j]->GetRect() == fragments[i]->GetRect(); --j) {
            // Only the same object is a repetition; different fragments with equal rectangles both
            // stay. Since i runs from the back, a deletion doesn't shift the fragments still to be
            // visited.
            if (fragments[j] == fragments[i]) {
                fragments.DeleteAt(i);
                break;
            }
        }
    }
}

CQuality CLineDocumentModelObject::calculateQuality() const
{
    Vtl::CArray<CQualityPerPiece> pieces;
    pieces.Reserve(fragments.Size());
    CMeanExtent mean;
    for (const auto& fragment : fragments) {
        const CSRect& rect = fragment->GetRect();
        pieces.Add({CalculateWordFragmentQuality(*fragment, true), static_cast<int>(GetArea(rect))});
        mean.Add(GetExtentAcross(rect, isVertical), fragment->TextQuality);
    }
    // The sixth root: a few poor words don't spoil a line.
    CQuality result =
        CQuality::CombineGeometricQualities(CQuality::BestQuality, 5, CQuality::CombineQualities(pieces), 1);

    const int height = GetHeight();
    const CWordLimits limits = getWordLimits(languageGroup, isSourceText, height);
    const CSInterval across = GetExtentAcross(GetRect(), isVertical);
    result = result * limits.UpperOverhang.Rate(top - across.start) * limits.LowerOverhang.Rate(across.end - bottom);

    // All words may be so poor that their weights round to 0, and then there is nothing to divide
    // the sums by.
    if (mean.GetWeight() > 0) {
        if (languageGroup == LG_Universal && !isSourceText && !isPositionCheckOff)
            result = result * rateMeanSide(mean.GetStart(), top, limits.UpperOverhang, mean.GetWeight()) *
                     rateMeanSide(mean.GetEnd(), bottom, limits.LowerOverhang, mean.GetWeight());
        // At 30 rows a mean extent of 7 or less rates worst and one of 20 or more passes this ramp
        // in full, after which the height limit weighs against words that are too high.
        result = result * CalculateAscendingQuality(mean.GetLength(), height / 4, 2 * height / 3) *
                 limits.Height.Rate(mean.GetLength());
    }

    // At 20 rows a space is fine up to 80 pixels and impossible from 320, in Arabic 160 and 400.
    // The fixed quality joined by the or below keeps the widest space from ruling the line out by
    // itself.
    const CLimit space = languageGroup == LG_Arabic ? CLimit{8 * height, 20 * height} : CLimit{4 * height, 16 * height};
    return result * (space.Rate(spaces.Max) | qualityWithWidestSpace);
}

}
