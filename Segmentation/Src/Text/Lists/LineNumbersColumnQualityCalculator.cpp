/*
 * Rates how likely an area of a page is a column of line numbers, in two independent ways.
 * Calculate has the text recognized, or a middle sample of it if the column is long, sorts the
 * lines into numbers, mixed and other ones, and rates their share, count and order. The geometric
 * rating needs no recognition: it multiplies qualities for gaps, rhythm, crossing rules and
 * alignment. What was recognized is kept in readAreas, which later calls on the same object search
 * first. In both ways an empty area rates best and fewer than three lines rate worst.
 */
#include "Text/Lists/LineNumbersColumnQualityCalculator.h"

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Platform/Language/Unicode.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/Characters.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <functional>
#include <optional>

namespace Velmora {

namespace {

// The medians of distances rely on such a minimum too: one line has no distance to another.
constexpr int minLinesCount = 3;
// Of a long column, such as one of a dense table, the words in the middle tell enough.
constexpr int maxWordsToRead = 50;

// Reading

enum class TLineKind { Number, Mixed, Other };

// A line of kind Number has its number set without exception, and rateText reads it unchecked.
struct CReadLine {
    TLineKind Kind = TLineKind::Other;
    std::optional<int> Number = {}; // a mixed line has one if it begins with it
};

CReadLine classifyRecognizedLine(const Corvaine::CRecognizedLine& line, int maxLength)
{
    constexpr char16_t footnoteMark = u'*';

    Vtl::CUnicodeString text;
    for (const auto& word : line.Words) {
        // Words are joined without a space, so "1" and "5" make 15. The length limit counts
        // footnote marks and other signs as well.
        text += word.Variants[0].Text;
        if (text.empty() || std::ssize(text) > maxLength)
            return {};
    }

    Vtl::CUnicodeString leadingDigits;
    bool hasDigits = false, hasOtherSigns = false;
    for (const char16_t character : text) {
        if (Unicode::GetDigits().Has(character)) {
            hasDigits = true;
            // Only digits before the first other sign count: "2.1" gives 2, "(3)" gives none.
            // Footnote marks don't end the number, so "12*" is a plain 12.
            if (!hasOtherSigns)
                leadingDigits += character;
        } else if (Unicode::GetLetters().Has(character)) {
            return {};
        } else if (character != footnoteMark) {
            hasOtherSigns = true;
        }
    }
    if (!hasDigits)
        return {};
    int number = 0;
    if (!Vtl::ParseInt(leadingDigits, number))
        return {TLineKind::Mixed};
    return {hasOtherSigns ? TLineKind::Mixed : TLineKind::Number, number};
}

// On the source image. Empty: the recognizer doesn't tell.
Vtl::CRect findRect(const Corvaine::CRecognizedLine& line)
{
    Vtl::CRect rect;
    for (const auto& word : line.Words) {
        for (const Vtl::CRect& character : word.CharacterRects)
            rect = rect | character;
    }
    return rect;
}

// Those with most of their height in the rectangle. None: the recognizer doesn't tell, or the rectangle is narrower by
// a digit or more.
std::optional<Vtl::CArray<Corvaine::CRecognizedLine>> findLines(
    const Vtl::CArray<Corvaine::CRecognizedLine>& lines, const Vtl::CRect& place)
{
    Vtl::CArray<Corvaine::CRecognizedLine> found;
    for (const auto& line : lines) {
        const Vtl::CRect rect = findRect(line);
        if (rect.IsEmpty())
            return std::nullopt;
        // Lines of other rows are passed over before the width is tested, so they can't spoil the
        // answer by sticking out.
        if (std::min(rect.bottom, place.bottom) - std::max(rect.top, place.top) <= rect.Height() / 2)
            continue;
        if (std::max(place.left - rect.left, rect.right - place.right) > rect.Height() / 4)
            return std::nullopt;
        found.Add(line);
    }
    return found;
}

// Geometry

// Of a measure of each line's rectangle.
template<class TMeasure>
int getMedianOfLines(const CLineObjects& lines, const TMeasure& measure)
{
    Vtl::CArray<int> values;
    for (const auto& line : lines)
        values.Add(std::invoke(measure, line->GetRect()));
    return GetMedian(std::move(values));
}

// From the bottom of each line to this side of the next.
int getMedianDistance(const CLineObjects& lines, TSide side)
{
    Vtl::CArray<int> distances;
    for (int i = 1; i < lines.Size(); ++i)
        distances.Add(GetSideCoordinate(lines[i]->GetRect(), side) - lines[i - 1]->GetRect().bottom);
    return GetMedian(std::move(distances));
}

// Gives penalty points to the lines that break the rhythm of their column. Those at its ends get fewer: they may have
// been cut, or belong to a running title.
class CSpacingJudge {
public:
    CSpacingJudge(const CLineObjects& lines, bool allowShortSteps)
        : lines(lines),
          height(getMedianOfLines(lines, &CSRect::Height)),
          step(getMedianDistance(lines, S_Bottom)),
          minStep(allowShortSteps ? 3 * step / 4 : 7 * step / 8),
          maxStep(9 * step / 8)
    {
    }

    CQuality CalculateQuality() const
    {
        int penalty = 0;
        // An inserted line costs one point whatever its height and step.
        for (int i = 0; i < lines.Size(); ++i)
            penalty += isInserted(i) ? 1 : getHeightPenalty(i) + getStepPenalty(i);
        // An inner line gets at most 2 points for its height and 5 for its step. Lines at the ends
        // get fewer, so the penalty stays below this bound.
        const int worstPenalty = 7 * lines.Size() - 4;
        return !QualityOfRatio(penalty, worstPenalty);
    }

private:
    bool isInner(int i) const { return 0 < i && i < lines.Size() - 1; }
    int getStep(int from, int to) const { return lines[to]->GetRect().bottom - lines[from]->GetRect().bottom; }
    bool isNormalStep(int value) const { return minStep <= value && value <= maxStep; }
    // A speck or a note between two numbers that follow each other.
    bool isInserted(int i) const { return isInner(i) && isNormalStep(getStep(i - 1, i + 1)); }

    int getHeightPenalty(int i) const
    {
        const int own = lines[i]->GetRect().Height();
        // For a median of 40, heights from 35 to 45 are free and those from 30 to 50 cost 1.
        // Others cost 2, or 1 at the ends of the column.
        if (7 * height / 8 <= own && own <= 9 * height / 8)
            return 0;
        const bool isTolerated = 3 * height / 4 <= own && own <= 5 * height / 4;
        return isTolerated || !isInner(i) ? 1 : 2;
    }

    int getStepPenalty(int i) const
    {
        if (i == 0 || isNormalStep(getStep(i - 1, i)))
            return 0;
        if (!isInner(i - 1) || !isInner(i))
            return 1;
        const int own = getStep(i - 1, i);
        // Outside the normal range just one of the two ramps is below its best, so the product is
        // that one. With a step of 40, 20 or less and 60 or more cost the full 5 points.
        const CQuality nearness =
            CalculateAscendingQuality(own, step / 2, minStep) * CalculateDescendingQuality(own, maxStep, 3 * step / 2);
        return InterpolateByQuality(2, 5, !nearness);
    }

    // Held by reference: the lines must outlive the judge.
    const CLineObjects& lines;
    // The order of these declarations matters, since the limits below are computed from the step.
    // A step of 40 allows 35 to 45, or 30 to 45 with short steps.
    const int height, step;     // the medians
    const int minStep, maxStep; // what is normal, both included
};

// Numbers between rules are rather the first column of a table. That at most halves the quality.
CQuality calculateCrossingSeparatorsQuality(const CPageContent& content, const CSRect& area, int lineHeight)
{
    constexpr int worstCount = 5;
    const auto count = std::ranges::count_if(
        CollectSeparatorVariantsInRect(content, area, false, SK_Ruled), [&](CSeparatorVariant rule) {
            return Contains(GetRows(area), GetRows(rule.GetRect())) &&
                   GetHorzOverlap(area, rule.GetRect()) > lineHeight / 2;
        });
    return CalculateDescendingQuality(count, 0, worstCount) | CQuality(512);
}

template<class TMeasure>
int getMaxDeviation(const CLineObjects& lines, const TMeasure& measure)
{
    const int median = getMedianOfLines(lines, measure);
    int deviation = 0;
    for (const auto& line : lines)
        deviation = std::max(deviation, std::abs(std::invoke(measure, line->GetRect()) - median));
    return deviation;
}

// By the line that strays most from the left edge, the right edge or the centre, whichever is kept best.
CQuality calculateColumnAlignmentQuality(const CLineObjects& lines, int lineHeight)
{
    const int deviation = std::min({getMaxDeviation(lines, &CSRect::left), getMaxDeviation(lines, &CSRect::right),
        getMaxDeviation(lines, GetCenterX)});
    return CalculateDescendingQuality(deviation, 0, 3 * lineHeight);
}

}

// The recognizer may be null: Calculate then gives the best quality without reading, and the
// geometric ratings don't use it.
CLineNumbersColumnQualityCalculator::CLineNumbersColumnQualityCalculator(
    const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, CLineNumbersOptions options)
    : page(page),
      recognizer(recognizer),
      options(options),
      isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source)
{
}

CLineNumbersColumnQualityCalculator::CResult CLineNumbersColumnQualityCalculator::Calculate(const CSRect& area) const
{
    if (area.IsEmpty() || recognizer == nullptr || !recognizer->IsAvailable())
        return {CQuality::BestQuality};
    const CTextLines lines = readLines(area);
    if (lines.Size() < minLinesCount)
        return {CQuality::WorstQuality};
    CResult result = rateText(lines);
    const int wordsCount = CollectObjectsInRect(*page.GetContent()->WordFragments, area).Size();
    // Counts from a sample are projected onto the whole column: 40 numbers among 120 words become
    // 40 * 120 / 50 = 96. Up to 50 words the factor is 1. The quality itself stays that of the
    // sample.
    for (int* count : {&result.NumberLinesCount, &result.MixedLinesCount, &result.RepeatedMixedLinesCount})
        *count = *count * std::max(wordsCount, maxWordsToRead) / maxWordsToRead;
    return result;
}

CQuality CLineNumbersColumnQualityCalculator::CalculateGeometryQuality(
    const CSRect& area, const CLineObjects& lines) const
{
    if (area.IsEmpty())
        return CQuality::BestQuality;
    if (lines.Size() < minLinesCount)
        return CQuality::WorstQuality;

    const int height = getMedianOfLines(lines, &CSRect::Height);
    const CQuality byGaps =
        isSourceText ? CQuality::BestQuality
                     : CalculateAscendingQuality(getMedianDistance(lines, S_Top), height / 8 - 1, height / 3 + 1);
    const CQuality bySpacing = options.CheckSpacing ? CalculateSpacingQuality(lines) : CQuality::BestQuality;
    // As a product, one worst factor sinks the whole; the crossing rules alone can't do that.
    return byGaps * bySpacing * calculateCrossingSeparatorsQuality(*page.GetContent(), area, height) *
           calculateColumnAlignmentQuality(lines, height);
}

CQuality CLineNumbersColumnQualityCalculator::CalculateAreaQuality(const CSRect& area) const
{
    const auto region = Image::CreateRegion(area);
    return CalculateGeometryQuality(area, CLinesExtractor(*region, page, {.SkipDropCaps = true}).Extract().Lines);
}

CQuality CLineNumbersColumnQualityCalculator::CalculateSpacingQuality(const CLineObjects& lines) const
{
    // Tested here as well, since the judge needs one step at least. Source text may have shorter
    // steps.
    return lines.Size() < 2 ? CQuality::WorstQuality : CSpacingJudge(lines, isSourceText).CalculateQuality();
}

CLineNumbersColumnQualityCalculator::CTextLines CLineNumbersColumnQualityCalculator::readLines(const CSRect& area) const
{
    const CSRect sample = findSample(area);
    const bool isLong = sample != area;
    for (const CReadArea& known : readAreas) {
        // For a long column an earlier sample of the same width will do, even if the middle has
        // shifted since, as long as its rows lie within the area.
        if (isLong && known.IsSample && GetColumns(known.Area) == GetColumns(area) &&
            Contains(GetRows(area), GetRows(known.Area)))
            return known.Lines;
        if (!Contains(known.Area, area))
            continue;
        // If the known lines can't be told apart by place, the search goes on and ends with a new
        // recognition.
        if (const auto lines = findLines(known.Lines, GetRectToRecognize(page, *recognizer, area)))
            return *lines;
    }
    const Vtl::CRect place = GetRectToRecognize(page, *recognizer, sample);
    // What is stored is the sample, not the area asked for; otherwise a later call would take the
    // lines for complete.
    readAreas.Add({sample, isLong, recognizer->RecognizeRect(place, false, false, 0)->Lines});
    return readAreas.back().Lines;
}

CSRect CLineNumbersColumnQualityCalculator::findSample(const CSRect& area) const
{
    const auto words = CollectObjectsInRect(*page.GetContent()->WordFragments, area); // by their tops
    if (words.Size() <= maxWordsToRead)
        return area;
    // Of 120 words those from 35 to 84 are read, down to the top of word 85. With 51 words the
    // index below is 50, still the last one.
    const int first = (words.Size() - maxWordsToRead) / 2;
    const int top = std::max<int>(words[first]->GetRect().top, area.top);
    const int bottom = std::min<int>(words[first + maxWordsToRead]->GetRect().top, area.bottom);
    // Words that share one top would leave no height, so the whole area is read.
    return top < bottom ? CSRect(area.left, top, area.right, bottom) : area;
}

CLineNumbersColumnQualityCalculator::CResult CLineNumbersColumnQualityCalculator::rateText(
    const CTextLines& lines) const
{
    const int count = lines.Size();
    int numbers = 0, notRising = 0, mixed = 0, repeatedMixed = 0;
    bool isCountingByFives = true; // 5, 10, 15, perhaps after a 1
    std::optional<int> last;
    for (int i = 0; i < count; ++i) {
        const auto [kind, number] = classifyRecognizedLine(lines[i], options.MaxNumberLength);
        isCountingByFives &= kind == TLineKind::Number && (*number % 5 == 0 || (i == 0 && number == 1));
        if (kind == TLineKind::Number) {
            ++numbers;
            // The comparison is with the plain number before, even if that was misread: 1, 2, 8,
            // 4, 5 counts one fault, at the 4.
            notRising += last && *number <= *last;
            last = number;
        } else if (kind == TLineKind::Mixed) {
            ++mixed;
            // As in a list (1., 2., 3.) or in numbered sections (2, 2.1, 2.2).
            repeatedMixed += number && (!last || number == last);
        }
    }

    // A few plain numbers are any list; a few fives are hardly anything else than line numbers.
    const CQuality byCount =
        isCountingByFives ? CalculateAscendingQuality(count, 2, 4) : CalculateAscendingQuality(count, 5, 11);
    // Of 10 lines, 6 numbers with 2 not rising and 3 mixed lines give 6 - 1 + 1 = 6. The halves
    // are rounded down, so a single number out of order costs nothing.
    const CQuality share = QualityOfRatio(numbers - notRising / 2 + mixed / 2, count);
    // Print may be misread, a document's own text is not.
    const CQuality byShare = isSourceText ? share * share : share | share;
    const CQuality byRepetition = CalculateDescendingQuality(repeatedMixed, count / 8, count);
    return {byShare * byCount * byRepetition, numbers, mixed, repeatedMixed};
}

}
