/*
 * Decides whether a white gap divides columns, through which lines it runs and how surely. Judge
 * leads through the steps: findLines picks the lines with words on both sides, and rateGap weighs
 * the width, the number of parted lines and the script. Only then are the white runs of the lines
 * measured, to see whether the narrower side can be a column or the left text ends in a straight
 * edge. An empty answer means no divider. Language and kind of text are fixed at construction;
 * what changes later is a cache of the white behind punctuation marks.
 */
#include "TextColumns/Quality/WhiteDividerJudge.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/LettersSets.h"
#include "TextColumns/Quality/ColumnCuts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/Characters.h"

#include <ranges>

namespace Velmora {

namespace {

// The white around x, between what may be text. None if x lies in a word, or beside the words.
std::optional<CSInterval> findWhiteRun(const CLineDocumentModelObject& line, int x)
{
    // A limit that keeps its start value shows a side without words. With words at 10 to 50 and 80
    // to 120, x = 60 gives 50 to 80, while x = 100 lies in a word and gives nothing.
    int start = INT_MIN, end = INT_MAX;
    for (const auto& fragment : line.GetFragments()) {
        const CSRect& rect = fragment->GetRect();
        // What is hardly text neither bounds the white nor interrupts it.
        if (fragment->TextQuality <= 204)
            continue;
        if (rect.right <= x)
            start = std::max<int>(start, rect.right);
        else if (rect.left > x)
            end = std::min<int>(end, rect.left);
        else
            return {};
    }
    return start != INT_MIN && end != INT_MAX ? std::optional(CSInterval(start, end)) : std::nullopt;
}

// The characters that the source document has for the line in these columns.
struct CCharacterCounts {
    int Digits = 0, Others = 0; // without punctuation and spaces
};

// Adds to counts, so that one object can sum up several lines. Fragments that are only partly
// inside the columns are left out.
void countCharacters(const CLineDocumentModelObject& line, CSInterval columns, CCharacterCounts& counts)
{
    using namespace Glossaro::LettersSets;
    for (const auto& fragment : line.GetFragments()) {
        if (fragment->XInfo == nullptr || !Contains(columns, GetColumns(fragment->GetRect())))
            continue;
        for (const auto& item : fragment->XInfo->Items) {
            const auto* const run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
            // For an item that is no text run the loop ends before its first step; the null test
            // in the condition also guards run->To.
            for (int i = run != nullptr ? run->From : 0; run != nullptr && i < run->To; ++i) {
                const char16_t code = run->Source->Characters[i].Code;
                if (IsNumeral(code))
                    ++counts.Digits;
                else if (!Punctuation.Has(code) && !SpaceSeparators.Has(code))
                    ++counts.Others;
            }
        }
    }
}

// Two fragments belong together if each consists of one item and both items come from the same
// source run. If either has several items, the answer is no.
bool areOfSameText(const CWordFragment& a, const CWordFragment& b)
{
    if (&a == &b)
        return true;
    if (a.XInfo == nullptr || b.XInfo == nullptr || a.XInfo->Items.Size() != 1 || b.XInfo->Items.Size() != 1)
        return false;
    const auto* const first = dynamic_cast<const CXTextRunObjectInfo*>(&*a.XInfo->Items.front());
    const auto* const second = dynamic_cast<const CXTextRunObjectInfo*>(&*b.XInfo->Items.front());
    return first != nullptr && second != nullptr && first->Source == second->Source;
}

}

// languageGroup feeds isHieroglyphic, and both feed hasNoSpaces. Members are initialized in the
// order of their declaration, not of this list, so the class has to declare them in this order.
CWhiteDividerJudge::CWhiteDividerJudge(const CTextColumnDescription& text, const Corvaine::IPageObjects& page)
    : text(text),
      content(*page.GetContent()),
      languageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
      isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source),
      isSynthetic(page.IsSourceImageSynthetic()),
      isHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(languageGroup)),
      hasNoSpaces(isHieroglyphic || languageGroup == Glossaro::LG_Thai || languageGroup == Glossaro::LG_Burmese)
{
}

std::optional<CWhiteDivider> CWhiteDividerJudge::Judge(const CWhiteSeparator& separator) const
{
    const auto gap = findLines(separator);
    if (!gap)
        return {};
    const CQuality quality = rateGap(*gap);
    if (quality == CQuality::WorstQuality)
        return {};
    const CWhiteRuns runs = findWhiteRuns(*gap);
    const CQuality narrowSide = rateNarrowSide(*gap, runs), straightness = rateStraightness(*gap, runs);
    if (narrowSide == CQuality::WorstQuality && straightness == CQuality::WorstQuality)
        return {};
    // A straight left edge can save a gap whose narrow side is too small for a column, but only by
    // half: a straightness of 800 brings in 400.
    CWhiteDivider divider{GetColumns(gap->Rect), gap->FirstLine, gap->LastLine,
        quality * narrowSide | CQuality(straightness.Value() / 2)};
    if (hasRuleBetweenLines(gap->Rect))
        divider.Quality = divider.Quality | CQuality(102);
    return divider;
}

auto CWhiteDividerJudge::findLines(const CWhiteSeparator& separator) const -> std::optional<CGap>
{
    const CSRect& rect = separator.GetRect();
    // Outside source text the gap is widened by a pixel on each side, so a line must reach past
    // it, not just up to it.
    const int margin = isSourceText ? 0 : 1;
    const CSInterval columns(rect.left - margin, rect.right + margin);
    const int linesCount = text.Lines.Size();
    // Lines are ordered by their bottom, so those that end at or above the top of the gap come
    // first and are skipped as a block.
    const int linesAbove = linesCount - static_cast<int>(GetLinesEndingBelow(text.Lines, rect.top).size());
    int first = -1, last = -1;
    Vtl::CArray<int> heights;
    for (int i = linesAbove; i < linesCount && text.Lines[i]->GetTop() < rect.bottom; ++i) {
        const CLineDocumentModelObject& line = *text.Lines[i];
        // A line that starts at or above the top of the gap isn't parted over its full height, so
        // it doesn't count.
        if (line.GetTop() <= rect.top || !Contains(GetColumns(line.GetRect()), columns) ||
            !hasWordsOnBothSides(line, GetCenterX(rect)))
            continue;
        heights.Add(isSourceText ? line.GetHeight() : line.GetRect().Height());
        first = first == -1 ? i : first;
        last = i;
    }
    if (first == -1)
        return {};
    const int medianHeight = GetMedian(heights);
    // The span also holds the lines between the first and the last match that failed the test:
    // with matches at 2 and 5 it has 4 lines. That is why countLines and findWhiteRuns check each
    // line again.
    return CGap{separator, rect, first, last, medianHeight, text.LineHeight != -1 ? text.LineHeight : medianHeight,
        CLineSpan(text.Lines).subspan(first, last - first + 1)};
}

bool CWhiteDividerJudge::hasWordsOnBothSides(const CLineDocumentModelObject& line, int x) const
{
    const CQuality minQuality(Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 918);
    const int height = line.GetHeight();
    bool isLeft = false, isRight = false;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, line.GetRect())) {
        const CSRect& rect = word->GetRect();
        // Specks below a third of the line height, words that stick out of the line and doubtful
        // ones prove nothing.
        if (!Contains(line.GetRect(), rect) || 3 * std::max(rect.Width(), rect.Height()) < height ||
            std::max(word->TextQuality, word->PunctuationQuality) < minQuality)
            continue;
        // One long word may stand for both sides. With x = 100 and a height of 30, a word from 60
        // to 180 has its middle on the right and begins before 70, so it counts on the left too.
        isLeft |= GetCenterX(rect) < x || rect.left < x - height;
        isRight |= GetCenterX(rect) > x || rect.right > x + height;
        if (isLeft && isRight)
            return true;
    }
    return false;
}

// How surely the gap parts the lines, whatever stands on its sides.
CQuality CWhiteDividerJudge::rateGap(const CGap& gap) const
{
    const int height = gap.LineHeight, resolution = content.GetResolution();
    const CQuality own = gap.Separator.Quality;
    // getWidth gives -1 if one side has no words; the width of the gap itself then takes over.
    const int width = std::max(getWidth(gap), gap.Rect.Width());
    // In the last case a line height of 20 at 300 dpi gives 8 + 2 + 10 = 20 pixels, and 40 for
    // monospaced text.
    const int minWidth = languageGroup == Glossaro::LG_Arabic && isSourceText ? 3 * height / 4 + 1
                         : isSynthetic
                             ? (text.IsMonospaced ? 2 : 1) * height
                             : PointsToPixels(2, resolution) + 2 + height / 2 + (text.IsMonospaced ? height : 0);
    const bool isBurmese = languageGroup == Glossaro::LG_Burmese;
    CQuality minQuality(isBurmese ? 682 : 512);
    // In hieroglyphic scripts a narrow gap needs a better separator: the limit rises from 512 at
    // minWidth towards the best quality at width 0.
    if (isHieroglyphic)
        minQuality = minQuality | CalculateDescendingQuality(width, 0, minWidth);
    if (own < minQuality || isBlackBlob(gap))
        return CQuality::WorstQuality;

    const CCounts counts = countLines(gap, width);
    if (counts.Parted == 0)
        return CQuality::WorstQuality;
    // Either a good separator or enough parted lines will do at this point.
    CQuality quality = own | rateCounts(counts, width, minWidth);
    if (text.IsMonospaced) {
        // Spaces in monospaced text easily stand below each other, so the gap must run on: an
        // overlap of 2 heights or a single parted line is still worth nothing.
        quality = quality * CalculateAscendingQuality(counts.Overlap, 2 * height, 7 * height) *
                  CalculateAscendingQuality(counts.Parted, 1, 6);
    }
    if (text.Alignment == TA_LeftAndRight && !isHieroglyphic && counts.Parted < 4) {
        const int linesWidth = GetBoundingRect(gap.Lines).Width();
        quality = quality * CalculateAscendingQuality(linesWidth, 10 * height, 40 * height + 1);
    }
    if (quality < 768)
        return CQuality::WorstQuality;
    // Where words have spaces between them, a gap narrower than a line is high may be just one of
    // these.
    if (!hasNoSpaces)
        quality = quality * (CalculateAscendingQuality(width, height / 2, height) | CQuality(512));

    // A few lines may have a gap in one place by chance; many won't.
    constexpr int manyLines = 12;
    // 6 for Thai and Burmese, 4 for the others.
    const int fewLines = hasNoSpaces && !isHieroglyphic ? 6 : 4;
    CQuality doubtful = quality * quality;
    if (isBurmese)
        doubtful = doubtful * CalculateAscendingQuality(own.Value(), minQuality.Value(), 1024);
    if (counts.Parted < fewLines) {
        if (isHieroglyphic || isSynthetic)
            doubtful = doubtful * own;
        // The fewer lines, the more of the worst quality is mixed in: 1 line of 4 gives weights of
        // 2 to 3, 3 lines give 6 to 1.
        return CQuality::CombineQualities(
            doubtful, 2 * counts.Parted, CQuality::WorstQuality, fewLines - counts.Parted);
    }
    return CQuality::CombineQualities(
        doubtful, manyLines - fewLines, quality, std::min(counts.Parted, manyLines) - fewLines);
}

// Between the words that come nearest to it from both sides, in whatever lines; -1: there is nothing on one side.
int CWhiteDividerJudge::getWidth(const CGap& gap) const
{
    const int x = GetCenterX(gap.Rect);
    int left = INT_MIN, right = INT_MAX;
    for (const auto& line : gap.Lines) {
        for (const auto& fragment : line->GetFragments()) {
            const CSRect& rect = fragment->GetRect();
            if (rect.right < x)
                left = std::max<int>(left, rect.right);
            if (rect.left > x)
                right = std::min<int>(right, rect.left);
        }
    }
    return left != INT_MIN && right != INT_MAX ? right - left : -1;
}

// Whether the gap is white only because a piece of ink in it is no word.
bool CWhiteDividerJudge::isBlackBlob(const CGap& gap) const
{
    if (gap.Rect.Width() > 2 * gap.LineHeight)
        return false;
    const auto getCommonArea = [&](const CRasterComponent* component) {
        return GetArea(component->GetRect() & gap.Rect);
    };
    const auto components = CollectObjectsInRect(*content.RasterComponents, gap.Rect);
    const auto largest = std::ranges::max_element(components, {}, getCommonArea);
    const long long gapArea = GetArea(gap.Rect);
    // The empty case must come first, since largest can't be read then. The two area tests spare
    // the drawing below: if the rectangle or all the ink is too small, the ink within the gap is
    // too.
    if (largest == components.end() || 2 * getCommonArea(*largest) < gapArea || 2LL * (*largest)->BlackPixels < gapArea)
        return false;
    const auto& page = (*largest)->IsInverted ? content.InvertedExtendedImage : content.ExtendedImage;
    // BlackPixels also counts ink outside the gap, so the component is drawn alone, cut to the
    // gap, and counted again.
    const auto ink = page->CreateImage((*largest)->GetRect() & gap.Rect, {Vtl::CPtr<const CRasterComponent>(*largest)});
    return 2LL * ImageWrapper::CountBlackPixels(*ink) >= gapArea;
}

auto CWhiteDividerJudge::countLines(const CGap& gap, int width) const -> CCounts
{
    CCounts counts;
    int leftEdges = 0, rightEdges = 0; // lines in which a word begins at the end of the gap, or ends at its start
    for (const auto& line : gap.Lines) {
        counts.Overlap += GetVertOverlap(gap.Rect, line->GetRect());
        if (GetHorzOverlap(gap.Rect, line->GetRect()) == 0)
            continue;
        // Independent of the test for Parted; rateCounts subtracts these lines later.
        counts.Joined += isInsideWord(*line, gap.Rect);
        if (!isWiderThanSpaces(*line, gap, width))
            continue;
        ++counts.Parted;
        const int tolerance = line->GetHeight() / 2 + 1;
        leftEdges += std::ranges::any_of(line->GetFragments(),
            [&](const auto& fragment) { return std::abs(fragment->GetRect().left - gap.Rect.right) <= tolerance; });
        rightEdges += std::ranges::any_of(line->GetFragments(),
            [&](const auto& fragment) { return std::abs(fragment->GetRect().right - gap.Rect.left) <= tolerance; });
    }
    // The wide spaces of justified lines come by chance. Those between columns have an edge in common.
    if (text.Alignment == TA_LeftAndRight)
        counts.Parted = std::max(leftEdges, rightEdges);
    // If in 3 parted lines a word begins at the end of the gap and in 7 one ends at its start,
    // justified text counts 7, even if 10 are parted.
    return counts;
}

bool CWhiteDividerJudge::isWiderThanSpaces(const CLineDocumentModelObject& line, const CGap& gap, int width) const
{
    // A line without a space as wide as the gap can't be parted by it.
    if (width > line.GetMaxSpace())
        return false;
    const int height = line.GetHeight(), space = line.GetMedianSpace();
    const bool isJustified = text.Alignment == TA_LeftAndRight;
    if (isJustified && hasNoSpaces && !isHieroglyphic && space > 3 * height)
        return false;
    // White behind a colon may just set off what belongs to it, so it must be wider than 4 line
    // heights.
    if (isBehindColon(line, GetColumns(gap.Rect)))
        return width > 4 * height;
    const bool hasFewSpaces = line.GetRegularSpacesCount() < 3;
    const int usualSpace = std::min(2 * height, space);
    // With a height of 20 and a median space of 60, usualSpace is 40. A line with fewer than 3
    // regular spaces has a weak median, so half of that is enough, or one height in justified
    // text.
    const int minWidth = !hasFewSpaces ? usualSpace : isJustified ? height : usualSpace / 2;
    return width >= minWidth || hasNoSpaces;
}

// Whether the white in the columns lies behind a mark of two pieces one above the other, a colon or the like.
bool CWhiteDividerJudge::isBehindColon(const CLineDocumentModelObject& line, CSInterval columns) const
{
    Vtl::CArray<CSInterval> pieces;
    for (const CWhiteBehindMark& white : getWhitesBehindMarks(line)) {
        if (Intersects(white.Columns, columns))
            pieces.Add(white.MarkColumns);
    }
    // Two marks with common columns stand one above the other; two in a row don't intersect.
    return pieces.Size() == 2 && Intersects(pieces[0], pieces[1]);
}

// Worked out once for each line and kept. The key is the address of the line, so the lines must
// stay in place as long as the judge is in use.
auto CWhiteDividerJudge::getWhitesBehindMarks(const CLineDocumentModelObject& line) const -> const CWhitesBehindMarks&
{
    if (const CWhitesBehindMarks* const known = whitesBehindMarks.Find(&line))
        return *known;
    // Created before the early return, so that a line without marks is remembered as well.
    CWhitesBehindMarks& whites = whitesBehindMarks.GetOrCreate(&line);
    const auto isMark = [](const auto& fragment) { return fragment->PunctuationQuality > 512; };
    if (std::ranges::none_of(line.GetFragments(), isMark))
        return whites;
    for (const auto& white : FindWhiteRects(line.GetFragments())) {
        if (!white.Rect.IsEmpty() && isMark(*white.Left))
            whites.Add({GetColumns(white.Rect), GetColumns((*white.Left)->GetRect())});
    }
    return whites;
}

bool CWhiteDividerJudge::isInsideWord(const CLineDocumentModelObject& line, const CSRect& gapRect) const
{
    const CWordFragment *left = nullptr, *right = nullptr;
    for (const CWordFragment* word : CollectObjectsInRect(*content.TextLayerFragments[0], line.GetRect())) {
        const CSRect& rect = word->GetRect();
        // A word belongs to the line if at least three quarters of its area lie in it.
        if (4 * GetArea(rect & line.GetRect()) < 3 * GetArea(rect))
            continue;
        const auto isNearer = [&](const CWordFragment* other) {
            return other == nullptr || GetHorzGap(rect, gapRect) < GetHorzGap(other->GetRect(), gapRect);
        };
        // A word that spans the gap can become both left and right; areOfSameText then agrees at
        // once.
        if (rect.left < gapRect.left && isNearer(left))
            left = word;
        if (rect.right > gapRect.right && isNearer(right))
            right = word;
    }
    return left != nullptr && right != nullptr && areOfSameText(*left, *right);
}

CQuality CWhiteDividerJudge::rateCounts(const CCounts& counts, int width, int minWidth) const
{
    // Scripts without spaces are exempt from the least width, except on synthetic images.
    if (width <= minWidth && (!hasNoSpaces || isSynthetic))
        return CQuality::WorstQuality;
    // A line whose source text runs on across the gap speaks against it and cancels a parted one,
    // so the difference may be negative.
    const int linesCount = text.Lines.Size(), parted = counts.Parted - counts.Joined;
    // For 30 lines the ramp runs from 13 to 24 parted lines, in hieroglyphic text from 10. few + 1
    // keeps it from being empty in short texts.
    const int few = (isHieroglyphic ? 0 : 3) + linesCount / 3, most = std::max(few + 1, 4 * linesCount / 5);
    const bool isBurmese = languageGroup == Glossaro::LG_Burmese;
    // A share of the lines or a fixed number will do: 5 parted lines are enough however long the
    // text is, 14 in Burmese.
    return CalculateAscendingQuality(parted, few, most) |
           CalculateAscendingQuality(parted, isBurmese ? 6 : 3, isBurmese ? 14 : 5);
}

auto CWhiteDividerJudge::findWhiteRuns(const CGap& gap) -> CWhiteRuns
{
    CWhiteRuns runs;
    for (const auto& line : gap.Lines) {
        // Lines of the span that end before the gap or begin behind it tell nothing about its
        // sides.
        if (!Contains(GetColumns(line->GetRect()), GetColumns(gap.Rect)))
            continue;
        if (const auto columns = findWhiteRun(*line, GetCenterX(gap.Rect)))
            runs.Add({*line, *columns});
    }
    return runs;
}

// The side with the shorter text is wide enough to be a column, and not only numbers, bullets or last words.
CQuality CWhiteDividerJudge::rateNarrowSide(const CGap& gap, const CWhiteRuns& runs) const
{
    int left = 0, right = 0;
    for (const auto& [line, white] : runs) {
        // The widest text of all lines counts, so one full line is enough to show a column.
        left = std::max(left, white.start - line.GetRect().left);
        right = std::max(right, line.GetRect().right - white.end);
    }
    const bool isLeftNarrow = left < right;
    const int height = gap.MedianLineHeight, width = std::min(left, right);
    if (!isSynthetic) {
        // A narrow left side may be numbers or bullets. Outside source text, at a height of 20, it
        // gains only between 80 and 120 pixels, a narrow right side already from 0.
        const int low = !isLeftNarrow ? 0 : isSourceText ? 3 : 4, high = isSourceText ? 5 : 6;
        return CalculateAscendingQuality(width, low * height, high * height);
    }

    if (!isSourceText)
        return CalculateAscendingQuality(width, (isHieroglyphic ? 5 : 4) * height, 7 * height);
    CCharacterCounts counts; // columns of numbers are tables
    for (const auto& [line, white] : runs) {
        const CSRect& rect = line.GetRect();
        countCharacters(
            line, isLeftNarrow ? CSInterval(rect.left, white.start) : CSInterval(white.end, rect.right), counts);
    }
    // More digits ask for a wider side. With 5 other characters, 5 digits need 8 heights for the
    // best quality, 26 or more need 17. The added 1 keeps the ramp from being empty without other
    // characters.
    const CQuality digits = CalculateAscendingQuality(counts.Digits, counts.Others, 5 * counts.Others + 1);
    return CalculateAscendingQuality(width, 7 * height, (InterpolateByQuality(0, 9, digits) + 8) * height);
}

// On the left side the text ends in one place, in many lines, while on the right it begins here and there.
CQuality CWhiteDividerJudge::rateStraightness(const CGap& gap, const CWhiteRuns& runs) const
{
    // The median, quantile and minmax below need at least one run.
    if (runs.empty())
        return CQuality::WorstQuality;
    Vtl::CArray<int> starts, ends;
    for (const auto& [line, white] : runs) {
        starts.Add(white.start);
        ends.Add(white.end);
    }
    const int height = gap.LineHeight, count = static_cast<int>(gap.Lines.size()), linesCount = text.Lines.Size();
    const int start = GetMedian(starts), end = GetQuantile(ends, {4, 10});
    const auto [firstStart, lastStart] = std::ranges::minmax(starts);
    // One stray line end spoils the edge: with a height of 20 and starts at 100, 104 and 130, the
    // median is 104 and the deviation 26, beyond the limit of 20.
    const int deviation = std::max(start - firstStart, lastStart - start);
    const int farEnds = static_cast<int>(std::ranges::count_if(ends, [&](int x) { return x > end + 3 * height; }));

    const CQuality coverage = QualityOfRatio(starts.Size(), linesCount);
    // If each line of the text has a run, one far beginning on the right is enough; with poor
    // coverage it takes up to 3.
    const int manyFarEnds = InterpolateByQuality(0, 2, !coverage) + 1;
    // As a product, each condition can veto: 5 lines or fewer give the worst quality, however
    // straight the edge is.
    return CalculateAscendingQuality(farEnds, 0, manyFarEnds) *
           CalculateDescendingQuality(deviation, height / 2, height) * CalculateAscendingQuality(count, 5, 10) *
           coverage * QualityOfRatio(count, linesCount);
}

// Whether a drawn line or an edge runs along the gap and touches no text.
bool CWhiteDividerJudge::hasRuleBetweenLines(const CSRect& gapRect) const
{
    // The extra pixel on each side catches rules right at the edge of the gap.
    const auto rules =
        CollectSeparatorVariantsInRect(content, Inflated(gapRect, 1, 0), /*isVertical*/ true, SK_Black | SK_Gradient);
    return std::ranges::any_of(rules, [&](CSeparatorVariant rule) {
        for (const auto& line : GetLinesEndingBelow(text.Lines, rule.GetTop())) {
            if (line->GetTop() >= rule.GetBottom())
                break;
            // The rectangle of the line decides, so a rule that crosses a line in the white
            // between its words is rejected too.
            if (Intersects(line->GetRect(), rule.GetRect()))
                return false;
        }
        return true;
    });
}

}
