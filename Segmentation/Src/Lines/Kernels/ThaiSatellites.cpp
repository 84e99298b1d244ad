/*
 * Finds the rows of marks in a Thai profile by comparing them with nearby rows of letters. The
 * usual height of the lines not yet marked tells which rows are low enough for marks and which can
 * serve as letters. A first pass ties rows to adjacent letters, a second one ties low rows to
 * letters beyond a row already marked. Both passes write into the flags that they read, so their
 * order matters.
 */
#include "Lines/Kernels/ThaiSatellites.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::Kernels {

namespace {

using Vtl::rational;

// Text qualities of the words of a row of marks and of its letters.
constexpr int maxQualityOfMarks = 819, minQualityOfLetters = 204, maxLeadOfMarks = 300;
constexpr int maxQualityOfMisfit = 256; // of height and gap together

// Whether the letters have more than so many times the ink of the marks, by every measure.
bool isDominatedBy(const CProfileLine& marks, const CProfileLine& letters, const rational& ratio)
{
    const auto density = [](const CProfileLine& line) { return line.PixelSum / line.GetHeight(); };
    return ratio * marks.MaxPixels < letters.MaxPixels && ratio * marks.PeakRuns < letters.PeakRuns &&
           ratio * density(marks) < density(letters);
}

bool isLowAndNear(const CProfileLine& marks, const CProfileLine& letters, int gap)
{
    const int low = marks.GetHeight(), high = letters.GetHeight();
    // With letters of 40 rows, marks of 10 are fully low enough; their gap is fine up to 10 rows
    // and impossible from 20. Lower marks tighten this: at 4 rows the gap is fine up to 6 and
    // impossible from 12.
    return CalculateDescendingQuality(low, high / 4, high) *
               CalculateDescendingQuality(gap, std::min(3 * low / 2, high / 4), std::min(3 * low, high / 2)) >
           maxQualityOfMisfit;
}

class CMarksTest {
public:
    CMarksTest(const CProfiledArea& area, const CProfileLines& lines);

    bool IsPartOfLine(const CProfileLine& marks, const CProfileLine& letters, int gap) const;
    // More lenient: the row may hold two storeys of marks, or stand as high as the second one.
    bool IsPartOfLineBelow(const CProfileLine& marks, const CProfileLine& letters) const;

private:
    bool isWeakerThan(const CProfileLine& marks, const CProfileLine& letters) const;
    bool isTwoStoreys(const CProfileLine& marks, const CProfileLine& letters, int gap) const;
    bool isUpperStorey(const CProfileLine& marks, const CProfileLine& letters, int gap) const;
    CQuality calculateWordsQuality(const CProfileLine& line) const;
    bool isSmallGap(int gap) const;

    const CProfiledArea& area;
    Vtl::CArray<int> gaps; // between all lines, ascending
};

CMarksTest::CMarksTest(const CProfiledArea& area, const CProfileLines& lines) : area(area)
{
    for (int i = 1; i < lines.Size(); ++i)
        gaps.Add(GetGapBetween(lines[i - 1], lines[i]));
    std::ranges::sort(gaps);
}

bool CMarksTest::IsPartOfLine(const CProfileLine& marks, const CProfileLine& letters, int gap) const
{
    return isLowAndNear(marks, letters, gap) && isWeakerThan(marks, letters);
}

bool CMarksTest::IsPartOfLineBelow(const CProfileLine& marks, const CProfileLine& letters) const
{
    const int gap = GetGapBetween(marks, letters);
    if (!isWeakerThan(marks, letters))
        return false;
    // A row too high or too far for one storey gets a second chance, but only if the letters have
    // more than four times its ink by all three measures.
    return isLowAndNear(marks, letters, gap) ||
           (isDominatedBy(marks, letters, 4) &&
               (isTwoStoreys(marks, letters, gap) || isUpperStorey(marks, letters, gap)));
}

bool CMarksTest::isWeakerThan(const CProfileLine& marks, const CProfileLine& letters) const
{
    if (!isDominatedBy(marks, letters, {3, 2}))
        return false;
    // A row without words rates worst, so it can pass as marks but not as letters. Marks of 700
    // against letters of 450 pass with a lead of 250; against letters of 380 they fail with 320.
    const int ofMarks = calculateWordsQuality(marks).Value(), ofLetters = calculateWordsQuality(letters).Value();
    return ofMarks <= maxQualityOfMarks && ofLetters >= minQualityOfLetters && ofMarks - ofLetters <= maxLeadOfMarks;
}

// The lower half alone would pass.
bool CMarksTest::isTwoStoreys(const CProfileLine& marks, const CProfileLine& letters, int gap) const
{
    CProfileLine lowerHalf = marks;
    lowerHalf.Top += marks.GetHeight() / 2;
    return gap <= marks.GetHeight() && 3 * gap <= letters.GetHeight() && isSmallGap(gap) &&
           IsPartOfLine(lowerHalf, letters, gap);
}

// It would pass with another row like it in the gap.
bool CMarksTest::isUpperStorey(const CProfileLine& marks, const CProfileLine& letters, int gap) const
{
    // Marks of 10 rows with a gap of 30 leave 10 rows on either side of an imagined storey of the
    // same height. A third of the gap is the floor for high marks: at 16 rows and a gap of 12,
    // storeyGap is -2 and 4 is used instead.
    const int storeyGap = (gap - marks.GetHeight()) / 2, reach = marks.GetHeight() + gap, height = letters.GetHeight();
    return reach <= 2 * height && height <= 2 * reach && 3 * storeyGap <= height && isSmallGap(storeyGap) &&
           isLowAndNear(marks, letters, std::max(storeyGap, gap / 3));
}

// Of the words that reach at most its height beyond the line.
CQuality CMarksTest::calculateWordsQuality(const CProfileLine& line) const
{
    // A word weighs by its area inside the line, so a big letter that barely dips into a row of
    // marks hardly counts.
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const CWordFragment* word : area.FindWords(line.Top, line.Bottom)) {
        const CSRect& rect = word->GetRect();
        if (std::max(line.Top - rect.top, rect.bottom - line.Bottom) <= line.GetHeight())
            pieces.Add({word->TextQuality, rect.Width() * GetOverlap(GetRows(rect), {line.Top, line.Bottom})});
    }
    return pieces.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(pieces);
}

bool CMarksTest::isSmallGap(int gap) const
{
    // The gap must be small against the large ones and also rank low among all. Where all gaps are
    // 30, none is small, since 3 * 30 > 30.
    return 3 * gap <= GetQuantileOfSorted(gaps, {2, 3}) && GetQuantileRankOfSorted(gaps, gap) <= rational(2, 5);
}

}

void AddThaiSatellites(const CProfiledArea& area, const CProfileLines& lines, Vtl::CArray<bool>& isSatellite)
{
    Vtl::CArray<int> heights;
    for (int i = 0; i < lines.Size(); ++i)
        if (!isSatellite[i])
            heights.Add(lines[i].GetHeight());
    if (heights.empty())
        return;
    // If the usual height is 40 rows, marks have at most 30; the first pass still looks at rows up
    // to 60, which may hold two storeys.
    const int maxMarksHeight = 3 * GetQuantile(std::move(heights), {2, 3}) / 4;
    const auto isLow = [&](int i) { return lines[i].GetHeight() <= maxMarksHeight; };
    const auto hasLetters = [&](int i) { return 0 <= i && i < lines.Size() && !isSatellite[i] && !isLow(i); };
    const auto gapBelow = [&](int i) { return GetGapBetween(lines[i], lines[i + 1]); };
    const CMarksTest test(area, lines);

    // Marks next to their letters.
    for (int i = 0; i < lines.Size(); ++i) {
        if (!isSatellite[i] && lines[i].GetHeight() <= 2 * maxMarksHeight)
            isSatellite[i] =
                (hasLetters(i + 1) && test.IsPartOfLineBelow(lines[i], lines[i + 1])) ||
                (isLow(i) && hasLetters(i - 1) && test.IsPartOfLine(lines[i], lines[i - 1], gapBelow(i - 1)));
    }
    // Marks on top of these.
    for (int i = 0; i + 2 < lines.Size(); ++i) {
        // The lower row must itself fit the letters at i + 2, since it may have been marked for
        // the line above. The upper row is compared with the same letters, but its gap only
        // reaches down to the lower row.
        if (!isSatellite[i] && isLow(i) && isSatellite[i + 1] && isLow(i + 1))
            isSatellite[i] = test.IsPartOfLine(lines[i + 1], lines[i + 2], gapBelow(i + 1)) &&
                             test.IsPartOfLine(lines[i], lines[i + 2], gapBelow(i));
    }
}

}
