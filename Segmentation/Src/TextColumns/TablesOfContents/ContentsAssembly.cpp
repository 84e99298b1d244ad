#include "TextColumns/TablesOfContents/ContentsAssembly.h"

#include "Lines/LineMeasures.h"
#include "Separators/SectionsFinder.h"
#include "Separators/UnderlineExpert.h"
#include "Text/Captions/CaptionQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::Contents {

namespace {

using CTable = CTableOfContentsDocumentModelObject;
using CEntries = Vtl::CArray<CTable::CEntry>;

// What a candidate is divided into.
struct CParts {
    CEntries Entries;
    CLineObjects OtherLines;
    CLineObjects LinesAbove, LinesBelow; // of captions, from top to bottom
};

CLineObjects selectBeside(const CLineDocumentModelObject& line, const CLineObjects& others)
{
    CLineObjects beside;
    std::ranges::copy_if(
        others, std::back_inserter(beside), [&](const auto& other) { return AreSideBySide(line, *other); });
    return beside;
}

// The dots, or the rule below both, that lead from a title to its number.
CSeparatorVariant findLeader(
    const CPageContent& content, const CLineDocumentModelObject& title, const CLineDocumentModelObject& number)
{
    const auto hasWideSpace = [](const CLineDocumentModelObject& line) {
        return 2 * line.GetMaxSpace() > 3 * line.GetHeight();
    };
    const bool canBeUnderlined = !hasWideSpace(title) && !hasWideSpace(number);
    const CSRect entry = title.GetRect() | number.GetRect();
    const int reach = entry.Height();
    for (const CDottedSeparator* separator :
        CollectObjectsInRect(*content.DottedSeparators[false], Inflated(entry, reach, reach))) {
        const CSRect& rect = separator->GetRect();
        const bool isBetween = GetVertOverlap(rect, title.GetRect()) > 0 &&
                               GetVertOverlap(rect, number.GetRect()) > 0 && rect.left >= GetCenterX(title.GetRect()) &&
                               rect.right <= GetCenterX(number.GetRect());
        if (isBetween || (canBeUnderlined && CUnderlineExpert(content).IsUnderlineOfTwoRects(
                                                 separator, DescribeLine(title), DescribeLine(number))))
            return separator;
    }
    return {};
}

// False if it isn't clear which number belongs to which title.
bool pairLines(const CPageContent& content, const CCandidate& candidate, CParts& parts)
{
    parts.OtherLines = candidate.WholeLines;
    for (const auto& title : candidate.Titles) {
        const CLineObjects numbers = selectBeside(*title, candidate.Numbers);
        if (numbers.empty())
            parts.OtherLines.Add(title);
        else if (numbers.Size() > 1 || selectBeside(*numbers[0], candidate.Titles).Size() > 1)
            return false;
        else
            parts.Entries.Add({title, numbers[0], findLeader(content, *title, *numbers[0])});
    }
    std::ranges::copy_if(candidate.Numbers, std::back_inserter(parts.OtherLines),
        [&](const auto& number) { return selectBeside(*number, candidate.Titles).empty(); });
    return true;
}

// Poor lines lose with their distance from the entries: beyond 4 times their width or 12 times their height they go.
bool belongsToEntries(const CLineDocumentModelObject& line, const CSRect& entries)
{
    constexpr CQuality goodQuality(820), minQuality(512);
    const CSRect& rect = line.GetRect();
    return line.GetQuality() >= goodQuality || Intersects(rect, entries) ||
           CalculateDescendingQuality(GetHorzGap(rect, entries), 0, 4 * rect.Width()) *
                   CalculateDescendingQuality(GetVertGap(rect, entries), 0, 12 * rect.Height()) * line.GetQuality() >=
               minQuality;
}

// Of two lines in the same rows the better one stays. The others end up ordered by top.
void removeStrayLines(const CSRect& entries, CLineObjects& lines)
{
    Vtl::QuickSort(lines, ByTopThenLeft);
    for (int i = lines.Size() - 1; i >= 0; --i) {
        if (i > 0 && GetVertOverlap(lines[i]->GetRect(), lines[i - 1]->GetRect()) > 0)
            lines.DeleteAt(lines[i]->GetQuality() < lines[i - 1]->GetQuality() ? i : i - 1);
        else if (!belongsToEntries(*lines[i], entries))
            lines.DeleteAt(i);
    }
}

// The gaps above and below which lines are no longer part of the table.
CIntervals findSections(const CPageContent& content, const CParts& parts, const CSRect& area)
{
    CSectionsFinder finder(area);
    const auto add = [&](CSInterval rows) {
        const int height = rows.Length();
        finder.AddSection(rows, {5 * height, 5 * height}, {2 * height, 2 * height});
    };
    for (const CTable::CEntry& entry : parts.Entries)
        add({entry.GetTop(), entry.GetBottom()});
    for (const auto& line : parts.OtherLines)
        add(line->GetRange());
    for (const CDottedSeparator* separator : CollectObjectsInRect(*content.DottedSeparators[false], area)) {
        if (std::ranges::none_of(parts.Entries,
                [=](const CTable::CEntry& entry) { return entry.Leader == CSeparatorVariant(separator); }))
            finder.AddSeparator(separator);
    }
    for (const auto& zone : *content.InvertedZones)
        finder.AddObject(zone->GetRect());
    return finder.FindSections(/*splitAtObjectEdges*/ true);
}

void separateCaptions(const CPageContent& content, CParts& parts)
{
    CSRect entries;
    CSInterval rows; // without tall letters and tails, just as the sections
    for (const CTable::CEntry& entry : parts.Entries) {
        entries |= entry.GetRect();
        rows = GetHull(rows, {entry.GetTop(), entry.GetBottom()});
    }
    CLineObjects& lines = parts.OtherLines;
    removeStrayLines(entries, lines);
    const CSRect others = GetBoundingRect(lines);
    if (lines.empty() || Contains(GetRows(entries), GetRows(others)))
        return;

    const CIntervals sections = findSections(content, parts, entries | others);
    const auto firstInside = std::ranges::find_if(sections, [&](CSInterval gap) { return gap.end > rows.start; });
    if (firstInside != sections.begin()) {
        const auto end =
            std::ranges::find_if(lines, [&](const auto& line) { return line->GetTop() >= firstInside[-1].start; });
        parts.LinesAbove.assign(lines.begin(), end);
        lines.erase(lines.begin(), end);
    }
    const auto firstBelow =
        std::find_if(firstInside, sections.end(), [&](CSInterval gap) { return gap.start >= rows.end; });
    if (firstBelow != sections.end()) {
        const auto begin = std::find_if(lines.rbegin(), lines.rend(), [&](const auto& line) {
            return line->GetBottom() <= firstBelow->end;
        }).base();
        parts.LinesBelow.assign(begin, lines.end());
        lines.erase(begin, lines.end());
    }
}

bool isAtBaseLine(const CSRect& separator, const CLineDocumentModelObject& line)
{
    return Contains(GetColumns(line.GetRect()), GetColumns(separator)) &&
           separator.bottom + line.GetHeight() / 8 >= line.GetTop() &&
           separator.top - line.GetHeight() / 8 <= line.GetBottom();
}

// The dots in titles, numbers and other lines.
void addSeparators(const CPageContent& content, CTable& table)
{
    constexpr CQuality minQuality(768);
    const CLineObjects lines = table.GetContents().CollectLines();
    for (const CDottedSeparator* separator : *content.DottedSeparators[false]) {
        if (separator->Quality >= minQuality &&
            std::ranges::any_of(lines, [&](const auto& line) { return isAtBaseLine(separator->GetRect(), *line); }))
            table.AddSeparator(separator);
    }
}

void addCaptions(const CPageContent& content, const CParts& parts, CTable& table)
{
    Vtl::CArray<CWeightedValue> heights;
    for (const CTable::CEntry& entry : parts.Entries)
        heights.Add({entry.GetHeight(), entry.GetRect().Width()});
    const CCaptionQualityCalculator calculator(content, GetWeightedMedian(std::move(heights)));

    const auto add = [&](const CLineObjects& lines, TCaptionSide side) {
        if (lines.empty())
            return;
        CParagraphs paragraphs;
        for (const auto& line : lines)
            paragraphs.Add(CParagraphDocumentModelObject::FromLine(line, TA_Undefined));
        CCaption caption(std::move(paragraphs));
        caption.SetQuality(calculator.CalculateQuality(caption));
        table.SetCaption(std::move(caption), side);
    };
    add(parts.LinesAbove, CS_Above);
    add(parts.LinesBelow, CS_Below);
}

// Whether a number is followed by a rule to write on: then this is a form.
bool isForm(const CPageContent& content, const CTable& table)
{
    const CTable::CContents& contents = table.GetContents();
    const CSRect beside =
        GetStripBeside(contents.Rect, S_Right, contents.Rect.right + PointsToPixels(3, content.GetResolution()));
    const CSeparatorVariants rules = CollectSeparatorVariantsInRect(content, beside, /*isVertical*/ false, SK_Ruled);
    if (rules.empty())
        return false;
    Vtl::CArray<CTextRectInfo> numbers;
    for (const CTable::CEntry& entry : contents.Entries)
        numbers.Add(DescribeLine(*entry.RightLine));
    return std::ranges::any_of(rules,
        [&](CSeparatorVariant rule) { return CUnderlineExpert(content).FindUnderlinedRect(rule, numbers) != -1; });
}

// Digits, a mark at their foot, and two more digits.
bool isAmount(const CLineDocumentModelObject& line)
{
    Vtl::CArray<CSRect> parts;
    for (const auto& word : line.GetFragments()) {
        if (word->RasterInfo != nullptr)
            std::ranges::transform(word->RasterInfo->Components, std::back_inserter(parts),
                [](const auto& component) { return component->GetRect(); });
    }
    std::ranges::sort(parts, {}, &CSRect::left);
    const int height = GetBoundingRect(parts).Height();
    const auto isMark = [=](const CSRect& part) { return 5 * part.Height() < 2 * height; };
    const auto isDigit = [=](const CSRect& part) { return 5 * part.Height() > 3 * height; };
    for (int i = 1; i + 2 < parts.Size(); ++i) {
        const bool isBetweenDigits = isDigit(parts[i - 1]) && isDigit(parts[i + 1]) && isDigit(parts[i + 2]);
        const bool isAtFoot = 5 * (parts[i + 1].bottom - parts[i].bottom) < height; // unlike the hyphen of page 2-15
        const bool isEnd = i + 3 == parts.Size() || 2 * GetHorzGap(parts[i + 2], parts[i + 3]) > height;
        if (isMark(parts[i]) && isBetweenDigits && isAtFoot && isEnd)
            return true;
    }
    return false;
}

// Names and amounts of money, as on a bill, look like titles and pages but for the cents. A few digits may touch.
bool isPriceList(const CTable& table)
{
    const CEntries& entries = table.GetContents().Entries;
    return table.GetContents().CountLeaders() == 0 &&
           2 * std::ranges::count_if(entries, [](const CTable::CEntry& entry) { return isAmount(*entry.RightLine); }) >
               entries.Size();
}

void removeOverlappingCaptions(const CSearch& search, const CTablesOfContents& tables)
{
    const auto overlapsOther = [&](const auto& table, TCaptionSide side) {
        return table->HasCaption(side) && std::ranges::any_of(tables, [&](const auto& other) {
            return other != table && Intersects(table->GetCaption(side).GetRect(), other->GetRect());
        });
    };
    // Each is judged beside the others as they were found.
    Vtl::CArray<std::pair<Vtl::CPtr<CTable>, TCaptionSide>> captions;
    for (const auto& table : tables) {
        for (const TCaptionSide side : {CS_Above, CS_Below}) {
            if (overlapsOther(table, side))
                captions.Add({table, side});
        }
    }
    for (const auto& [table, side] : captions) {
        const CQuality quality = table->GetQuality();
        table->SetCaption(std::nullopt, side);
        table->Update(search.Region);
        table->SetQuality(quality);
    }
}

}

Vtl::CPtr<CTable> CreateTable(const CSearch& search, const CCandidate& candidate)
{
    const CPageContent& content = search.GetContent();
    CParts parts;
    if (!pairLines(content, candidate, parts) || parts.Entries.empty())
        return nullptr;
    separateCaptions(content, parts);

    const Vtl::CPtr<CTable> table = CTable::Create(search.Page);
    for (const CTable::CEntry& entry : parts.Entries)
        table->AddEntry(entry);
    for (const auto& line : parts.OtherLines)
        table->AddLine(line);
    addSeparators(content, *table);
    addCaptions(content, parts, *table);
    table->Update(search.Region);

    // Many leaders make up for gaps that run through the text.
    const CQuality leadersQuality = CalculateAscendingQuality(table->GetContents().CountLeaders(SK_Dotted), 3, 10);
    table->SetQuality(candidate.ColumnQuality * table->GetQuality() * (candidate.SeparatorsQuality | leadersQuality));
    return table;
}

void FilterTables(const CSearch& search, CTablesOfContents& tables)
{
    constexpr CQuality minQuality(512);
    std::erase_if(tables, [=](const auto& table) { return table->GetQuality() < minQuality; });
    Vtl::QuickSort(tables, [](const auto& a, const auto& b) { return a->GetQuality() > b->GetQuality(); });
    for (int i = 0; i < tables.Size(); ++i) {
        tables.erase(std::remove_if(tables.begin() + i + 1, tables.end(),
                         [&](const auto& table) {
                             return Intersects(table->GetContents().Rect, tables[i]->GetContents().Rect);
                         }),
            tables.end());
    }
    std::erase_if(
        tables, [&](const auto& table) { return isForm(search.GetContent(), *table) || isPriceList(*table); });
    removeOverlappingCaptions(search, tables);
}

}
