/*
 * Divides paragraphs or a table of contents into sections, one below the other, where the gap
 * between rows is wide enough or holds a rule. Both ways measure the line spacing, feed rows and
 * rules to a CSectionsFinder and then deal the text out to the sections between the gaps it
 * returns. Paragraphs also part where inversion or direction changes, while a section of a table
 * of contents takes the inversion of most of its rows.
 */
#include "FoundLayout/Creator/TextSections.h"

#include "Lines/LineMeasures.h"
#include "Platform/Vantle/HashTable.h"
#include "Separators/SectionsFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Pixels; the gap is -1 if there is none to measure.
struct CSpacing {
    int LineHeight = 0, LineGap = -1;
};

// The room that a text needs on one side for a section to end there.
struct CRoom {
    int LineGaps = 0;
    int LineHeights = 0; // instead, if the gap is unknown
    int WithRule = 0;    // in line gaps, or else in line heights
};
constexpr int minRoomInLineHeights = 2; // without a rule
constexpr CRoom roomAroundParagraph{4, 5, 2};
constexpr CRoom roomAroundEntry{8, 6, 2};
constexpr CRoom roomBelowHeading{12, 9, 3}; // it belongs to the entries that follow

void addRows(CSectionsFinder& finder, CSInterval rows, CSpacing spacing, const CRoom& above, const CRoom& below)
{
    const auto [height, gap] = spacing;
    const auto plain = [&](const CRoom& room) {
        return std::max(minRoomInLineHeights * height, gap >= 0 ? room.LineGaps * gap : room.LineHeights * height);
    };
    const int unit = gap >= 0 ? gap : height;
    finder.AddSection(rows, {plain(above), plain(below)}, {above.WithRule * unit, below.WithRule * unit});
}

CSeparatorVariants collectRules(const CPageContent& content, const CSRect& rect)
{
    return CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ false, SK_Ruled);
}

void addRulesButUnderlines(CSectionsFinder& finder, const CSeparatorVariants& rules,
    const Vtl::CArray<CTextRectInfo>& lines, const CPageContent& content)
{
    const CUnderlineExpert expert(content);
    for (const CSeparatorVariant rule : rules) {
        // A negative answer means that the rule underlines none of the lines. An underline belongs
        // to its text and must not pass for a rule between sections.
        if (expert.FindAnyUnderlinedRect(rule, lines) < 0)
            finder.AddSeparator(rule);
    }
}

// Paragraphs

CSpacing measureSpacing(const CParagraphList& paragraphs)
{
    Vtl::CArray<int> heights, gaps;
    for (const auto* paragraph : paragraphs) {
        heights.Add(paragraph->GetLineHeight());
        // Paragraphs with no gap to measure are left out, as their negative values would pull the
        // median down. If none has a gap, the result is -1 and addRows counts in line heights.
        if (paragraph->GetInterlineGap() >= 0)
            gaps.Add(paragraph->GetInterlineGap());
    }
    return {GetMedian(std::move(heights)), gaps.empty() ? -1 : GetMedian(std::move(gaps))};
}

CIntervals findDividingGaps(
    const CParagraphList& paragraphs, const CSRect& rect, CSpacing spacing, const CPageContent& content)
{
    CSectionsFinder finder(rect);
    Vtl::CArray<CTextRectInfo> lines;
    for (const auto* paragraph : paragraphs) {
        // The line height is common to all the paragraphs, but each is judged by its own gap if it
        // has one, so that loosely set text isn't parted as easily as dense text.
        const int ownGap = paragraph->GetInterlineGap();
        addRows(finder, GetRows(paragraph->GetRect()), {spacing.LineHeight, ownGap >= 0 ? ownGap : spacing.LineGap},
            roomAroundParagraph, roomAroundParagraph);
        for (const auto& line : paragraph->GetLines())
            lines.Add(DescribeLine(*line));
    }
    addRulesButUnderlines(finder, collectRules(content, rect), lines, content);
    return finder.FindSections(/*splitAtObjectEdges*/ false);
}

void addParagraph(CTextSection& section, const CParagraphDocumentModelObject& paragraph)
{
    for (const auto& line : paragraph.GetLines())
        section.Rects.Add(line->GetRect());
    // The drop cap has a rectangle of its own, which the section's shape must cover as well.
    if (paragraph.GetDropCap() != nullptr)
        section.Rects.Add(paragraph.GetDropCap()->GetRect());
}

// Tables of contents

CSeparatorVariants collectRulesButLeaders(
    const CTableOfContentsDocumentModelObject::CContents& contents, const CPageContent& content)
{
    // Leaders are known by the address of their separator, so this relies on the collected rules
    // referring to the same separator objects as the entries do.
    Vtl::CHashTable<const CSeparator*> leaders;
    for (const auto& entry : contents.Entries) {
        if (!entry.Leader.IsEmpty())
            leaders.Add(&entry.Leader.GetSeparator());
    }
    CSeparatorVariants rules = collectRules(content, contents.Rect);
    // A leader runs within an entry and would otherwise count as a rule that divides the table.
    std::erase_if(rules, [&](CSeparatorVariant rule) { return leaders.Has(&rule.GetSeparator()); });
    return rules;
}

CIntervals findDividingGaps(const CTableOfContentsDocumentModelObject& table, const CPageContent& content)
{
    const auto& contents = table.GetContents();
    const CSpacing spacing{table.GetLineHeight(), table.GetInterlineGap()};
    CSectionsFinder finder(contents.Rect);
    for (const auto& entry : contents.Entries)
        addRows(finder, {entry.GetTop(), entry.GetBottom()}, spacing, roomAroundEntry, roomAroundEntry);
    Vtl::CArray<CTextRectInfo> lines;
    for (const auto& line : contents.OtherLines) {
        addRows(finder, line->GetRange(), spacing, roomAroundEntry, roomBelowHeading);
        lines.Add(DescribeLine(*line));
    }
    addRulesButUnderlines(finder, collectRulesButLeaders(contents, content), lines, content);
    // Inverted zones go in as objects, and with splitAtObjectEdges their edges may divide the
    // table too.
    for (const CInvertedZone* zone : CollectObjectsInRect(*content.InvertedZones, contents.Rect))
        finder.AddObject(zone->GetRect());
    return finder.FindSections(/*splitAtObjectEdges*/ true);
}

}

CDividedText DivideParagraphs(const CParagraphList& paragraphs, const CPageContent& content)
{
    const CSpacing spacing = measureSpacing(paragraphs);
    CDividedText text{GetBoundingRect(paragraphs), spacing.LineHeight};
    const CIntervals gaps = findDividingGaps(paragraphs, text.Rect, spacing, content);

    // Gaps and paragraphs are walked together, which needs both in order from top to bottom. A gap
    // is passed once a paragraph starts at its end or below.
    auto nextGap = gaps.begin();
    for (const auto* paragraph : paragraphs) {
        const bool isBelowGap = nextGap != gaps.end() && paragraph->GetRect().top >= nextGap->end;
        if (isBelowGap)
            ++nextGap;
        // A new section starts for the first paragraph, below a gap and at a change of inversion
        // or direction, since a section has one value for each of these.
        if (isBelowGap || text.Sections.empty() || text.Sections.back().IsInverted != paragraph->IsInverted() ||
            text.Sections.back().IsVertical != paragraph->IsVertical())
            text.Sections.Add({.IsInverted = paragraph->IsInverted(), .IsVertical = paragraph->IsVertical()});
        addParagraph(text.Sections.back(), *paragraph);
    }
    return text;
}

CDividedText DivideTableOfContents(const CTableOfContentsDocumentModelObject& table, const CPageContent& content)
{
    const auto& contents = table.GetContents();
    Vtl::CheckInternal(!contents.Rect.IsEmpty());
    const CIntervals gaps = findDividingGaps(table, content);

    // The gaps lie between the rows, so each row is in one section and no section is without a row.
    CDividedText text{contents.Rect, table.GetLineHeight(), Vtl::CArray<CTextSection>(gaps.Size() + 1)};
    // Inverted rows less the others, for each section. Three against two give 1, so the section is
    // inverted; a tie gives 0 and it isn't.
    Vtl::CArray<int> invertedLead(gaps.Size() + 1);
    const auto addRow = [&](int top, bool isInverted) -> Vtl::CArray<CSRect>& {
        // Counts the gaps that end at or above the row's top, which is the index of its section.
        // With gaps ending at 130 and 250, a top of 90 gives 0, 130 gives 1 and 260 gives 2. Rows
        // may therefore come in any order, and the other lines can follow after all the entries.
        const auto index = std::ranges::upper_bound(gaps, top, {}, &CSInterval::end) - gaps.begin();
        invertedLead[index] += isInverted ? 1 : -1;
        // Set again with every row, so the last row of a section leaves the final answer.
        text.Sections[index].IsInverted = invertedLead[index] > 0;
        return text.Sections[index].Rects;
    };
    for (const auto& entry : contents.Entries) {
        // An entry counts once for the inversion, though it adds two lines and perhaps a leader.
        // The reference stays valid because the sections were all made beforehand.
        Vtl::CArray<CSRect>& rects = addRow(entry.GetTop(), entry.IsInverted());
        rects.Add(entry.LeftLine->GetRect());
        rects.Add(entry.RightLine->GetRect());
        if (!entry.Leader.IsEmpty())
            rects.Add(entry.Leader.GetRect());
    }
    for (const auto& line : contents.OtherLines)
        addRow(line->GetTop(), line->IsInverted()).Add(line->GetRect());
    return text;
}

}
