/*
 * Decides whether a rule belongs to a text, from the shapes of both and from the vertical rules
 * nearby. The questions about underlines and foot rules end in find, which takes the wanted kinds
 * as a mask and tries the texts in order with isOfKind. A rule above a text and a rule under two
 * texts have conditions of their own, but share the check of proportions. A positive answer also
 * needs the consent of mayBelongToText. The limits are multiples of the text height in whole
 * numbers, not fixed counts of pixels.
 */
#include "Separators/UnderlineExpert.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Single bits, so that a question can ask for several kinds at once.
enum TRuleKind : unsigned { RK_Inline = 1, RK_Whole = 2, RK_Foot = 4 };

bool isLikelyWord(const CWordFragment& word)
{
    constexpr CQuality doubtfulQuality(1024 / 3);
    return word.TextQuality > doubtfulQuality;
}

bool hasProportionsOfUnderline(const CSRect& rule, const CTextRectInfo& text)
{
    // The range leaves out tails and is lower than the rectangle, hence the larger factor for it.
    // A range of 21 asks for a width of 63; a rectangle of 30 asks for 60 and a thickness of at
    // most 12.
    const int height = text.GetHeight();
    if (text.HasRange())
        return rule.Width() >= 3 * height;
    return rule.Width() >= 2 * height && 2 * height >= 5 * rule.Height();
}

// The bottom of a rectangle may be that of the letters' tails, so a rule may lie further above it than above a base
// line.
bool isAtBaseLine(const CSRect& rule, const CTextRectInfo& text)
{
    const int height = text.GetHeight();
    const int base = text.HasRange() ? text.RangeBottom : text.Rect.bottom;
    // For a range of 21 this is 6 above and 12 below; for a rectangle of 30 it is 17 both ways.
    // Multiplying before dividing keeps the fractions from being lost early.
    const int maxAbove = (text.HasRange() ? 2 : 4) * height / 7, maxBelow = 4 * height / 7;
    return base - maxAbove <= rule.top && rule.top <= base + maxBelow;
}

bool hasWordBeside(const CSRect& rule, const CTextRectInfo& text)
{
    const int farGap = text.HasRange() ? 2 * text.GetHeight() : 3 * text.GetHeight() / 2;
    // A word that shares columns with the rule stands over it, not beside it, and doesn't count
    // however close it is.
    return std::ranges::any_of(text.Words, [&](const CWordFragment* word) {
        return isLikelyWord(*word) && !Intersects(GetColumns(word->GetRect()), GetColumns(rule)) &&
               GetHorzGap(word->GetRect(), rule) < farGap;
    });
}

bool endsWithWords(const CSRect& rule, const CTextRectInfo& text)
{
    // From the first to the last word that lies over the rule by more than half its width. Gaps
    // between these words don't matter, only the outer ends.
    CSInterval spanned;
    for (const CWordFragment* word : text.Words) {
        if (isLikelyWord(*word) && 2 * GetHorzOverlap(word->GetRect(), rule) > word->GetRect().Width())
            spanned = GetHull(spanned, GetColumns(word->GetRect()));
    }
    if (spanned.IsEmpty())
        return false;

    const int height = text.GetHeight();
    // An overhang is positive where the rule runs on past the words and negative where it stops
    // short. Stopping short is forgiven more: a height of 21 allows -20 to 13.
    const auto fits = [height](int overhang) { return -height < overhang && overhang < 2 * height / 3; };
    const int leftOverhang = spanned.start - rule.left, rightOverhang = rule.right - spanned.end;
    // One good end is enough, but the sum bounds the other, so a long separator that merely starts
    // at a word is no underline.
    return (fits(leftOverhang) || fits(rightOverhang)) && std::abs(leftOverhang) + std::abs(rightOverhang) < 6 * height;
}

bool isFootRule(const CSRect& rule, const CSRect& text)
{
    // The rectangle's height is used here even if there is a range, as the foot is that of the
    // rectangle.
    const int halfHeight = text.Height() / 2;
    const bool isAtBottom = rule.top >= text.bottom - halfHeight && rule.bottom <= text.bottom + halfHeight;
    // Catches a thicker rule that starts too high for the first test: under a text in rows
    // 100-130, one in rows 112-120 has its middle at 116, below 115.
    const bool isInLowerHalf = Intersects(GetRows(rule), GetRows(text)) && GetCenterY(rule) > GetCenterY(text);
    return (isAtBottom || isInLowerHalf) && GetHorzGap(rule, text) <= 3 * text.Height();
}

bool isOfKind(const CSRect& rule, const CTextRectInfo& text, unsigned kinds)
{
    if (!hasProportionsOfUnderline(rule, text))
        return false;
    // Asked before the base line, which a foot rule needn't keep to.
    if ((kinds & RK_Foot) && isFootRule(rule, text.Rect))
        return true;
    return isAtBaseLine(rule, text) &&
           (((kinds & RK_Inline) && hasWordBeside(rule, text)) || ((kinds & RK_Whole) && endsWithWords(rule, text)));
}

CQuality calculateJointQuality(const CSRect& rule, const CTextRectInfo& first, const CTextRectInfo& second)
{
    // The braces matter: this form of minmax returns values, whereas the one with two arguments
    // would return references to temporaries that are gone by the next line.
    const auto [minHeight, maxHeight] = std::minmax({first.GetHeight(), second.GetHeight()});
    // Keeps zero out of the ratio of heights and out of the ramps below.
    if (minHeight <= 0)
        return CQuality::WorstQuality;
    const int height = (minHeight + maxHeight) / 2;
    // Running on and stopping short count alike. For a height of 20 a shift of 10 is still perfect
    // and one of 40 is worthless.
    const auto rateEnd = [&](int shift) { return CalculateDescendingQuality(std::abs(shift), height / 2, 2 * height); };
    const auto rateGap = [&](const CSRect& text) {
        return CalculateDescendingQuality(GetVertGap(rule, text), 4 * height / 10, 2 * height / 3);
    };
    const CQuality likeHeights = CalculateDescendingQuality({maxHeight, minHeight}, {11, 10}, {15, 10});
    // A product, so one worthless part spoils the whole, and several middling ones together fail
    // as well.
    return rateEnd(first.Rect.left - rule.left) * rateEnd(rule.right - second.Rect.right) * likeHeights *
           rateGap(first.Rect) * rateGap(second.Rect);
}

}

bool CUnderlineExpert::IsUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const
{
    return find(rule, {&text, 1}, RK_Inline) >= 0;
}

bool CUnderlineExpert::IsWholeUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const
{
    return find(rule, {&text, 1}, RK_Whole) >= 0;
}

bool CUnderlineExpert::IsAnyUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const
{
    return find(rule, {&text, 1}, RK_Inline | RK_Whole) >= 0;
}

bool CUnderlineExpert::IsUnderlineOrFootRule(CSeparatorVariant rule, const CTextRectInfo& text) const
{
    return find(rule, {&text, 1}, RK_Inline | RK_Foot) >= 0;
}

int CUnderlineExpert::FindUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const
{
    return find(rule, texts, RK_Inline);
}

int CUnderlineExpert::FindWholeUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const
{
    return find(rule, texts, RK_Whole);
}

int CUnderlineExpert::FindAnyUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const
{
    return find(rule, texts, RK_Inline | RK_Whole);
}

bool CUnderlineExpert::HasUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const
{
    return find(rule, texts, RK_Inline | RK_Whole | RK_Foot) >= 0;
}

bool CUnderlineExpert::IsRuleAboveRect(CSeparatorVariant rule, const CTextRectInfo& text, int limit) const
{
    // Zero or less if the rule touches the text or lies lower. As the gap must be positive, a
    // negative limit refuses every rule.
    const int gap = text.Rect.top - rule.GetBottom();
    // Widened at both ends by its own thickness, so a rule slightly shorter than the text still
    // spans it.
    const bool spansText = Contains(GetColumns(Inflated(rule.GetRect(), rule.GetHeight(), 0)), GetColumns(text.Rect));
    return gap > 0 && 2 * gap < limit && text.GetHeight() <= limit && spansText &&
           hasProportionsOfUnderline(rule.GetRect(), text) && mayBelongToText(rule);
}

bool CUnderlineExpert::IsUnderlineOfTwoRects(
    CSeparatorVariant rule, const CTextRectInfo& first, const CTextRectInfo& second) const
{
    // Half of the best quality; the joint quality must be above it, not equal.
    constexpr CQuality evenOdds(512);
    const CSRect& rect = rule.GetRect();
    return first.RangeBottom != -1 && second.RangeBottom != -1 && hasProportionsOfUnderline(rect, first) &&
           hasProportionsOfUnderline(rect, second) && calculateJointQuality(rect, first, second) > evenOdds &&
           mayBelongToText(rule);
}

int CUnderlineExpert::find(CSeparatorVariant rule, std::span<const CTextRectInfo> texts, unsigned ruleKinds) const
{
    const CSRect& rect = rule.GetRect();
    const auto found =
        std::ranges::find_if(texts, [&](const CTextRectInfo& text) { return isOfKind(rect, text, ruleKinds); });
    // The page is asked once, after a text has matched. The answer depends on the rule alone, so a
    // refusal holds for the later texts too and the search needn't go on.
    return found != texts.end() && mayBelongToText(rule) ? static_cast<int>(found - texts.begin()) : -1;
}

// Asked last: it searches the page.
bool CUnderlineExpert::mayBelongToText(CSeparatorVariant rule) const
{
    // Comes before the option, which lifts the check for neighbours but never admits a vertical
    // rule.
    if (rule.IsVertical())
        return false;
    // Thicker rules look further: one of 2 pixels searches 4 around itself, above and below as
    // well as at its ends.
    const int reach = 2 * rule.GetHeight();
    return options.IgnoreVerticalNeighbours ||
           !HasSeparatorsInRect(content, Inflated(rule.GetRect(), reach, reach), /*isVertical*/ true, SK_Ruled);
}

}
