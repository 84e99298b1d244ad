/*
 * Decides whether a path parts two blocks by comparing the words on both sides of it. Judge splits
 * them into inner and outer ones, reduces the inner ones to the line next to the path and measures
 * the white between the sides. If that line is poor text, the gap alone decides, and the verdict
 * stays uncertain; otherwise the heights of letters and the spacing are compared with what is
 * usual in the column.
 */
#include "MultiColumn/DivisionGraph/FullIncutJudge.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// Only the words that touch the path are compared: the line of the column next to it, on its inner side, with those on
// its outer side, towards the end of the column. Lines of other heights or further apart than usual are other blocks.

namespace Velmora {

namespace {

// A text line as far as it touches the path.
struct CLineMetrics {
    int Height = 0; // of its small letters
    // From the median top to the median bottom. Each median is taken on its own, so the length may
    // differ from Height.
    CSInterval Kernel;
};

// Inner words lie towards the middle of the column: below the path at the top end, above it at the
// bottom end.
struct CPathSides {
    CDivisionWordPointers Inner, Outer;
};

class CFullIncutJudge {
public:
    explicit CFullIncutJudge(const CFullIncutOptions& options)
        : options(options), tolerance(PointsToPixelsRational({3, 2}, options.Resolution))
    {
    }

    std::optional<CFullIncutVerdict> Judge(const CDivisionPath& path) const;

private:
    std::optional<CPathSides> splitWords(const CDivisionPath& path) const;
    void keepNearestLine(CDivisionWordPointers& words, bool isTopmost) const;
    const CDivisionWord* findOutermostWord(const CDivisionWordPointers& words, bool isTopmost) const;
    bool isReliableText(const CDivisionWord& word) const;
    bool isTextLine(const CDivisionWordPointers& words) const;
    std::optional<bool> compareLines(const CDivisionWordPointers& inner, const CDivisionWordPointers& outer) const;
    CDivisionWordPointers collectComparableWords(const CDivisionWordPointers& outer, const CLineMetrics& line) const;
    std::optional<bool> compareSpacing(const CLineMetrics& inner, const CLineMetrics& outer) const;

    // Must outlive the judge, which is why JudgeFullIncutPath creates one for a single call.
    const CFullIncutOptions& options;
    // One and a half points: about 6 pixels at 300 dots per inch.
    const int tolerance; // between heights of letters
};

std::optional<CFullIncutVerdict> CFullIncutJudge::Judge(const CDivisionPath& path) const
{
    auto sides = splitWords(path);
    if (!sides)
        return {};
    auto& [inner, outer] = *sides;
    // Seen from the top end the inner words are below the path, so their topmost line is the
    // nearest. The outer ones stay complete, since each of them limits the gap.
    keepNearestLine(inner, !options.IsFromBottom);
    if (inner.empty() || outer.empty())
        return {};

    const auto& [upper, lower] = options.IsFromBottom ? std::tie(inner, outer) : std::tie(outer, inner);
    const auto getTop = [](const CDivisionWord* word) { return word->GetRect().top; };
    const auto getBottom = [](const CDivisionWord* word) { return word->GetRect().bottom; };
    // Upper words ending at 100 and 104 and lower ones starting at 117 and 120 leave 13. It can be
    // negative although the two words at each edge share no rows, because words of different edges
    // may.
    const int gap = getTop(std::ranges::min(lower, {}, getTop)) - getBottom(std::ranges::max(upper, {}, getBottom));
    if (gap < 0)
        return {};

    // With a usual gap of 30 pixels, 21 are enough and 20 aren't.
    if (!isTextLine(inner))
        return 3 * gap > 2 * options.LineGap ? std::optional(CFullIncutVerdict{gap, false}) : std::nullopt;
    const std::optional<bool> isCertain = compareLines(inner, outer);
    return isCertain ? std::optional(CFullIncutVerdict{gap, *isCertain}) : std::nullopt;
}

// None: the path runs between two words of one line.
std::optional<CPathSides> CFullIncutJudge::splitWords(const CDivisionPath& path) const
{
    CPathSides sides;
    // A word may border on several edges of the path; listed twice, it would weigh double in the
    // medians.
    const auto add = [](CDivisionWordPointers& words, const CDivisionWord* word) {
        if (std::ranges::find(words, word) == words.end())
            words.Add(word);
    };
    for (const CDivisionGraphEdge* edge : path) {
        const CDivisionWord *upper = &edge->SecondWord, *lower = &edge->FirstWord;
        if (GetVertOverlap(upper->GetRect(), lower->GetRect()) > 0)
            return {};
        if (upper->GetRect().top > lower->GetRect().top)
            std::swap(upper, lower);
        add(sides.Inner, options.IsFromBottom ? upper : lower);
        add(sides.Outer, options.IsFromBottom ? lower : upper);
    }
    return sides;
}

// Without a reliable word nothing is kept.
void CFullIncutJudge::keepNearestLine(CDivisionWordPointers& words, bool isTopmost) const
{
    const CDivisionWord* first = findOutermostWord(words, isTopmost);
    CSInterval band = first == nullptr ? CSInterval() : GetRows(first->GetRect());
    // The band grows while the words are passed in the order of the path, so it can follow a
    // slanted line beyond the rows of its first word.
    for (const CDivisionWord* word : words) {
        const CSInterval rows = GetRows(word->GetRect());
        if (word->IsText() && 2 * GetOverlap(band, rows) > std::min(band.Length(), rows.Length()))
            band = GetHull(band, rows);
    }
    // Of a word 40 rows high, 30 must lie in the band. Marks and poor words that fit stay too, for
    // isTextLine to weigh. An empty band removes everything.
    std::erase_if(words, [&](const CDivisionWord* word) {
        const CSInterval rows = GetRows(word->GetRect());
        return 4 * GetOverlap(band, rows) < 3 * rows.Length();
    });
}

const CDivisionWord* CFullIncutJudge::findOutermostWord(const CDivisionWordPointers& words, bool isTopmost) const
{
    const CDivisionWord* outermost = nullptr;
    for (const CDivisionWord* word : words) {
        if (isReliableText(*word) &&
            (outermost == nullptr || (isTopmost ? word->GetRect().top < outermost->GetRect().top
                                                : word->GetRect().bottom > outermost->GetRect().bottom)))
            outermost = word;
    }
    return outermost;
}

bool CFullIncutJudge::isReliableText(const CDivisionWord& word) const
{
    // Small, unsure and short words can't set the band, as a speck taken for text would pull it
    // away from the real line.
    const int height = word.GetKernelHeight();
    return word.IsText() &&
           (2 * height > options.LineHeight || word.Quality > 682 || word.GetRect().Width() > 3 * height);
}

// A few poor words may stand among the others.
bool CFullIncutJudge::isTextLine(const CDivisionWordPointers& words) const
{
    constexpr CQuality surelyNot(102), minLineQuality(409);
    const int lineHeight = options.LineHeight;
    // Up to two words allow no poor one, three or four allow one, more allow two. Marks and words
    // with kernels of at most two thirds of the usual height aren't counted, but still enter the
    // combined quality.
    int poorWordsLeft = words.Size() <= 2 ? 0 : words.Size() <= 4 ? 1 : 2;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const CDivisionWord* word : words) {
        const CSRect& rect = word->GetRect();
        if (!word->IsMark() && 3 * word->GetKernelHeight() > 2 * lineHeight) {
            // For a line height of 20: an area above 8000 or a side above 150 pixels. One such
            // word that is surely neither text nor a mark rejects the line, whatever is left of
            // the allowance.
            const bool isBig = GetArea(rect) > 20LL * lineHeight * lineHeight ||
                               std::max(rect.Width(), rect.Height()) > 15 * lineHeight / 2;
            if (isBig && word->Quality < surelyNot && word->PunctuationQuality < surelyNot)
                return false;
            if (word->IsPoorText() && --poorWordsLeft < 0)
                return false;
        }
        pieces.Add({word->Quality, rect.Width() * rect.Height()});
    }
    return CQuality::CombineQualities(pieces) >= minLineQuality;
}

// By the words that are text. There must be some.
CLineMetrics measureLine(const CDivisionWordPointers& words)
{
    // Widths are the weights: one word 100 wide with a height of 20 outweighs two of 30 and 40
    // with a height of 30. Both callers pass what keepNearestLine has left, which includes a text
    // word unless it is empty.
    Vtl::CArray<CWeightedValue> heights, tops, bottoms;
    for (const CDivisionWord* word : words) {
        if (word->Quality < 512 || word->PunctuationQuality > 512)
            continue;
        const int width = word->GetRect().Width();
        heights.Add({word->GetKernelHeight(), width});
        tops.Add({word->KernelTop, width});
        bottoms.Add({word->KernelBottom, width});
    }
    return {GetWeightedMedian(heights), {GetWeightedMedian(tops), GetWeightedMedian(bottoms)}};
}

// Whether it is certain that both are of different blocks; none: they aren't.
std::optional<bool> CFullIncutJudge::compareLines(
    const CDivisionWordPointers& inner, const CDivisionWordPointers& outer) const
{
    const CLineMetrics line = measureLine(inner);
    CDivisionWordPointers others = collectComparableWords(outer, line);
    // The flag is the reverse of the one for the inner words, as the path lies on the other side
    // of these.
    keepNearestLine(others, options.IsFromBottom);
    // A line that is smaller than usual may itself belong to what is cut out: other paths are worth a try.
    const bool isSmall =
        options.LanguageGroup != Glossaro::LG_Arabic && 2 * (options.LineHeight - line.Height) > tolerance;
    // If no outer word could continue the text, the blocks are certainly different, unless the
    // line is small.
    const std::optional<bool> isCertain = others.empty() ? true : compareSpacing(line, measureLine(others));
    return isCertain ? std::optional(*isCertain && !isSmall) : std::nullopt;
}

// Those that could stand in the next line of the same text.
CDivisionWordPointers CFullIncutJudge::collectComparableWords(
    const CDivisionWordPointers& outer, const CLineMetrics& line) const
{
    // The usual gap grows with the letters: 30 at a line height of 20 becomes 36 for letters of
    // 24, so words up to 72 away count. LineHeight must not be 0 here.
    const int maxDistance = 2 * (options.LineGap * line.Height / options.LineHeight);
    CDivisionWordPointers comparable;
    for (const CDivisionWord* word : outer) {
        const CSRect& rect = word->GetRect();
        // Measured to the edge of the whole word, not to its kernel. Its full height is compared
        // below as well, hence the wide range: with letters of 20 and a tolerance of 6, from 14 to
        // 56.
        const int distance = options.IsFromBottom ? rect.top - line.Kernel.end : line.Kernel.start - rect.bottom;
        if (word->IsText() && line.Height - rect.Height() <= tolerance &&
            rect.Height() <= 5 * line.Height / 2 + tolerance && distance <= maxDistance)
            comparable.Add(word);
    }
    return comparable;
}

std::optional<bool> CFullIncutJudge::compareSpacing(const CLineMetrics& inner, const CLineMetrics& outer) const
{
    // With a tolerance of 6, heights that differ by 3 pixels already settle it.
    if (2 * std::abs(inner.Height - outer.Height) >= tolerance)
        return true;
    const int lineHeight = options.LineHeight;
    // The usual gap is scaled by the mean height of both lines: 30 at a line height of 20 becomes
    // 36 for two lines of 24. As these are clearly larger than usual, half as much is added below:
    // 54.
    Vtl::rational expected(options.LineGap * (inner.Height + outer.Height), 2 * lineHeight);
    if (2 * (std::max(inner.Height, outer.Height) - lineHeight) > tolerance)
        expected = expected * Vtl::rational(3, 2);
    const int distance = GetGap(inner.Kernel, outer.Kernel);
    // At a resolution of 300 the excess must be at least 3 pixels, more for letters above 60. An
    // expected gap of 54 thus makes 57 the smallest distance that parts the lines.
    const Vtl::rational minExcess = std::max(Vtl::rational(options.Resolution, 100), Vtl::rational(inner.Height, 20));
    if (distance - expected < minExcess)
        return {};
    // Certain from one and a half times the expected gap: 81 for 54. Anything between leaves other
    // paths to be tried.
    return 2 * distance >= 3 * expected;
}

}

std::optional<CFullIncutVerdict> JudgeFullIncutPath(const CDivisionPath& path, const CFullIncutOptions& options)
{
    return CFullIncutJudge(options).Judge(path);
}

}
