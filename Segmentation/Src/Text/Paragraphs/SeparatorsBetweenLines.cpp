/*
 * Sorts the horizontal rules among lines of text into those that join the lines, as blanks do, and
 * the others. ClassifyRules collects the rules and puts them to CRulesClassifier, which finds the
 * lines around a rule with FindFirstLineBelow and compares them with it. HasSeparatorBetween
 * searches a sorted list of such rules. The lines must come by bottom, since the search among them
 * is binary.
 */
#include "Text/Paragraphs/SeparatorsBetweenLines.h"

#include "Lines/LineMeasures.h"
#include "Toolset/Src/Geometry/RectOrders.h"

// A rule between two lines is a part of the text when it is a blank to be filled in:
//
//     Signed in Bath            Name ____________         Name ____________
//     _________________         _________________                (in full)
//        (signature)            Date                      _________________
//                                                         Date
//
// It lies close above its caption, or continues a blank of the line above, or one whose caption that line is.

namespace Velmora::Paragraphs {

namespace {

// Measured against the line: if it is 400 pixels wide, an overlap of 200 is enough, however long
// the rule is.
bool spansHalf(const CSRect& rule, const CSRect& line)
{
    return 2 * GetHorzOverlap(rule, line) >= line.Width();
}

class CRulesClassifier {
public:
    CRulesClassifier(CLineSpan lines, const CPageContent& content)
        : lines(lines), content(content), expert(content), medianHeight(GetMedianLineHeight(lines))
    {
    }

    bool IsJoining(CSeparatorVariant rule) const;

private:
    // The height of a rule is its thickness, and a vertical rule that far away still counts as
    // touching.
    bool isOfGrid(const CSRect& rule) const
    {
        return HasSeparatorsInRect(
            content, Inflated(rule, rule.Height(), rule.Height()), /*isVertical*/ true, SK_Ruled);
    }
    bool hasRuleInside(const CSRect& line, auto isWanted) const
    {
        return std::ranges::any_of(CollectSeparatorVariantsInRect(content, line, /*isVertical*/ false, SK_Ruled),
            [&](CSeparatorVariant rule) { return Contains(line, rule.GetRect()) && isWanted(rule); });
    }

    const CLineSpan lines;
    const CPageContent& content;
    const CUnderlineExpert expert;
    const int medianHeight;
};

bool CRulesClassifier::IsJoining(CSeparatorVariant rule) const
{
    const CSRect& rect = rule.GetRect();
    // The index is -1 without a line below and 0 without one above, and one test covers both.
    const int index = FindFirstLineBelow(lines, GetRows(rect));
    if (index < 1)
        return false;
    const CTextRectInfo above = DescribeLine(*lines[index - 1]), below = DescribeLine(*lines[index]);
    if (Contains(above.Rect, rect) || Contains(below.Rect, rect) || isOfGrid(rect) ||
        expert.IsWholeUnderline(rule, above))
        return false;

    // The first figure: a caption below and room above. With a median height of 30 the gap must be
    // at least 15.
    if (2 * GetVertGap(above.Rect, rect) >= medianHeight && expert.IsRuleAboveRect(rule, below, medianHeight))
        return true;
    const auto isOfSameKind = [&](CSeparatorVariant blank) { return blank.GetKind() == rule.GetKind(); };
    if (spansHalf(rect, above.Rect) && hasRuleInside(above.Rect, isOfSameKind))
        return true;
    if (index < 2)
        return false;

    // The third figure: the line above is a short caption. If the line before it is 400 pixels
    // wide, the caption must be narrower than 200.
    const CSRect& twoAbove = lines[index - 2]->GetRect();
    const auto isCaptionedByLineAbove = [&](CSeparatorVariant blank) {
        return expert.IsRuleAboveRect(blank, above, twoAbove.Height());
    };
    return spansHalf(rect, twoAbove) && 2 * above.Rect.Width() < twoAbove.Width() &&
           hasRuleInside(twoAbove, isCaptionedByLineAbove);
}

}

bool CSeparatorsBetweenLines::HasSeparatorBetween(
    const CLineDocumentModelObject& above, const CLineDocumentModelObject& below) const
{
    // Needs Separators sorted by top. In a gap from 100 to 120 a separator from 105 to 108 counts,
    // but one from 115 to 122 doesn't, and the search goes on. Lines that overlap leave no gap, so
    // the answer is no.
    const int top = above.GetRect().bottom, bottom = below.GetRect().top;
    for (auto separator = std::ranges::lower_bound(Separators, top, {}, &CSeparatorVariant::GetTop);
         separator != Separators.end() && separator->GetTop() < bottom; ++separator) {
        if (separator->GetBottom() <= bottom)
            return true;
    }
    return false;
}

CRulesAmongLines ClassifyRules(CLineSpan lines, const CPageContent& content)
{
    // There must be at least one line. The rows leave out rules above the first line or below the
    // last, which have no text on one side.
    const CSRect rows(INT16_MIN, lines.front()->GetBottom() - 1, INT16_MAX, lines.back()->GetBottom());
    const CSeparatorVariants found = CollectSeparatorVariantsInRect(content, rows, /*isVertical*/ false, SK_Ruled);
    if (found.empty())
        return {};

    CRulesAmongLines rules;
    const CRulesClassifier classifier(lines, content);
    for (const CSeparatorVariant rule : found)
        (classifier.IsJoining(rule) ? rules.Joining.Separators : rules.Others).Add(rule);
    // HasSeparatorBetween depends on this order; the others stay as they were found.
    Vtl::QuickSort(rules.Joining.Separators, ByTop);
    return rules;
}

int FindFirstLineBelow(CLineSpan lines, CSInterval rows)
{
    const auto endsAbove = [&](const auto& line) { return line->GetBottom() < rows.start; };
    for (auto line = std::ranges::partition_point(lines, endsAbove); line != lines.end(); ++line) {
        if (GetOverlap(rows, (*line)->GetRange()) > (*line)->GetHeight() / 4)
            break;
        if ((*line)->GetBottom() > rows.end)
            return static_cast<int>(line - lines.begin());
    }
    return -1;
}

}
