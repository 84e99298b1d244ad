#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <span>

namespace Velmora {

// A line, a word or a block of text that a rule may belong to. The words are lent: their array must outlive it.
struct CTextRectInfo {
    using CWordSpan = std::span<const Vtl::CPtr<const CWordFragment>>;

    CTextRectInfo(const CSRect& rect, CWordSpan words) : Rect(rect), Words(words) {}
    CTextRectInfo(const CSRect& rect, int rangeTop, int rangeBottom, CWordSpan words)
        : Rect(rect), RangeTop(rangeTop), RangeBottom(rangeBottom), Words(words)
    {
    }
    // With the line's kernel as the range.
    explicit CTextRectInfo(const CLineFragment& line)
        : CTextRectInfo(line.GetRect(), line.KernelStart, line.KernelEnd, line.GetWordFragments())
    {
    }

    bool HasRange() const { return RangeTop != -1 && RangeBottom != -1; }
    // That of the range, or without one that of the rectangle.
    int GetHeight() const { return HasRange() ? RangeBottom - RangeTop : Rect.Height(); }

    CSRect Rect;
    int RangeTop = -1, RangeBottom = -1; // the body of the letters, down to the base line; -1: unknown
    CWordSpan Words;
};

struct CUnderlineOptions {
    // Normally a rule that comes close to a vertical one belongs to a grid, and to no text.
    bool IgnoreVerticalNeighbours = false;
};

// Tells rules that belong to a text, and so divide nothing, from real separators. Such a rule is horizontal, and long
// and thin for the height of the text. Its kinds:
//
//     inline underline   at the base line, with a word of the text close beside it     Name ________
//     whole underline    at the base line, and its ends are those of words
//     foot rule          at the lower edge of the text's rectangle, under it or a little aside
class CUnderlineExpert {
public:
    explicit CUnderlineExpert(const CPageContent& content, CUnderlineOptions options = {})
        : content(content), options(options)
    {
    }

    bool IsUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const; // an inline one
    bool IsWholeUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const;
    bool IsAnyUnderline(CSeparatorVariant rule, const CTextRectInfo& text) const;        // inline or whole
    bool IsUnderlineOrFootRule(CSeparatorVariant rule, const CTextRectInfo& text) const; // inline or foot rule

    // The index of the first text for which IsUnderline, IsWholeUnderline or IsAnyUnderline holds; -1: none.
    int FindUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const;
    int FindWholeUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const;
    int FindAnyUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const;
    // By a rule of any of the three kinds.
    bool HasUnderlinedRect(CSeparatorVariant rule, std::span<const CTextRectInfo> texts) const;

    // Whether the rule spans the text less than half the limit above it, and the text is no higher than the limit.
    bool IsRuleAboveRect(CSeparatorVariant rule, const CTextRectInfo& text, int limit) const;
    // Whether the rule runs close to two texts of like height, from the left of the first to the right of the second.
    // Both need a base line.
    bool IsUnderlineOfTwoRects(CSeparatorVariant rule, const CTextRectInfo& first, const CTextRectInfo& second) const;

private:
    int find(CSeparatorVariant rule, std::span<const CTextRectInfo> texts, unsigned ruleKinds) const;
    bool mayBelongToText(CSeparatorVariant rule) const;

    const CPageContent& content;
    const CUnderlineOptions options;
};

}
