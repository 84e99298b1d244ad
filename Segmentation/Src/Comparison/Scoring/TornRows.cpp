#include "Comparison/Scoring/TornRows.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Platform/Language/Unicode.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

namespace {

struct CRow {
    int Baseline = 0;
    CSRect Rect;
};
using CRows = Vtl::CArray<CRow>;

constexpr int maxFiguresWidth = 8; // in lines

class CTornRowsCounter {
public:
    explicit CTornRowsCounter(const CDocumentModelContext& context)
        : context(context),
          page(*context.PageObjects->GetContent()),
          lineHeight(PointsToPixels(12, page.GetResolution()))
    {
    }

    int Count(const CFoundBlocks& blocks) const;
    int CountKept(const CFoundBlocks& blocks) const;

private:
    enum class TContent { Words, Range, Figure, Other };

    int countBesideTable(const CSRect& table, const CSRect& text) const;
    int countBetweenTexts(const CSRect& left, const CSRect& right) const;
    CSRect findColumn(const CFoundBlocks& blocks, const CSRect& text) const;
    CSRect findTextsOnLeft(const CFoundBlocks& blocks, const CSRect& text) const;
    int countFigures(const CSRect& names, const CSRect& figures) const;
    bool areMostly(TContent content, const CRows& rows) const; // or ranges
    TContent read(const CSRect& line) const;
    int countLevelLines(const CRows& lines, const CRows& others) const;
    CRows findRows(const CSRect& rect) const;

    const CDocumentModelContext& context;
    const CPageContent& page;
    const int lineHeight;
};

int CTornRowsCounter::Count(const CFoundBlocks& blocks) const
{
    int count = 0;
    for (const auto& text : blocks) {
        if (text->GetType() != FBT_Text)
            continue;
        for (const auto& other : blocks) {
            if (other->GetType() == FBT_Table)
                count += countBesideTable(other->GetRect(), text->GetRect());
            else if (other->GetType() == FBT_Text)
                count += countBetweenTexts(text->GetRect(), other->GetRect());
        }
        const CSRect rect = text->GetRect(), column = findColumn(blocks, rect);
        const int figures = countFigures(findTextsOnLeft(blocks, rect), rect);
        count +=
            figures == 0 && column.top == rect.top ? countFigures(findTextsOnLeft(blocks, column), column) : figures;
    }
    return count;
}

int CTornRowsCounter::CountKept(const CFoundBlocks& blocks) const
{
    int count = 0;
    for (const auto& block : blocks) {
        if (block->GetType() != FBT_Table)
            continue;
        const auto& table = static_cast<const CFoundTableBlock&>(*block);
        if (table.GetGrid().GetColumnsCount() != 2)
            continue;
        CSRect texts[2];
        for (const CFoundTableCell& cell : table.GetCells()) {
            if (cell.GetColumns().Length() == 1)
                texts[cell.GetColumns().start] |= cell.TextRect;
        }
        count += std::max(countBetweenTexts(texts[0], texts[1]), countFigures(texts[0], texts[1]));
    }
    return count;
}

// A column of the table reaches no further up or down than the others.
int CTornRowsCounter::countBesideTable(const CSRect& table, const CSRect& text) const
{
    constexpr int minRows = 4;
    if (Intersects(GetColumns(table), GetColumns(text)) ||
        !Contains(GetRows(Inflated(table, 0, lineHeight)), GetRows(text)) || 2 * text.Height() < table.Height())
        return 0;
    CRows fewer = findRows(text), more = findRows(table);
    if (fewer.size() > more.size()) // the other columns have empty cells
        std::swap(fewer, more);
    const int level = countLevelLines(fewer, more);
    return level >= minRows && 5 * level >= 4 * std::ssize(fewer) ? level : 0;
}

// Columns of running text stand closer. Two addresses may have a wide gap between them, too, but few lines.
int CTornRowsCounter::countBetweenTexts(const CSRect& left, const CSRect& right) const
{
    constexpr int minRows = 8, minGap = 4; // the latter in lines
    if (right.left - left.right < minGap * lineHeight || std::abs(left.top - right.top) > lineHeight ||
        std::abs(left.bottom - right.bottom) > lineHeight)
        return 0;
    const CRows lines = findRows(left), others = findRows(right);
    const int level = countLevelLines(lines, others);
    return level >= minRows && 10 * level >= 9 * std::ssize(lines) && 10 * level >= 9 * std::ssize(others) ? level : 0;
}

// Each amount may be a text of its own. Texts above and below a table are no column: its rows would count as theirs.
CSRect CTornRowsCounter::findColumn(const CFoundBlocks& blocks, const CSRect& text) const
{
    CSRect column = text;
    for (const auto& other : blocks) {
        const CSRect rect = other->GetRect();
        if (other->GetType() == FBT_Text && std::abs(rect.right - text.right) <= lineHeight / 2 &&
            rect.Width() <= maxFiguresWidth * lineHeight)
            column |= rect;
    }
    const bool hasTable = std::ranges::any_of(blocks,
        [&](const auto& other) { return other->GetType() == FBT_Table && Intersects(other->GetRect(), column); });
    return hasTable ? text : column;
}

// Headings among the rows may part the names as well as the figures.
CSRect CTornRowsCounter::findTextsOnLeft(const CFoundBlocks& blocks, const CSRect& text) const
{
    CSRect texts;
    for (const auto& other : blocks) {
        const CSRect rect = other->GetRect();
        if (other->GetType() == FBT_Text && rect.right <= text.left - lineHeight && GetVertOverlap(rect, text) > 0)
            texts |= CSRect(rect.left, std::max(rect.top, text.top), rect.right, std::min(rect.bottom, text.bottom));
    }
    return texts;
}

// Amounts, times, dates or years at the right of names, each on a line of its own. Those of an axis have no names.
int CTornRowsCounter::countFigures(const CSRect& names, const CSRect& figures) const
{
    constexpr int minRows = 3;
    if (names.IsEmpty() || figures.left - names.right < lineHeight / 2 ||
        figures.Width() > maxFiguresWidth * lineHeight || context.Recognizer == nullptr ||
        !context.Recognizer->IsAvailable())
        return 0;
    const CRows lines = findRows(figures), others = findRows(names);
    const int level = countLevelLines(lines, others);
    return level >= minRows && 10 * level >= 9 * std::ssize(lines) && areMostly(TContent::Figure, lines) &&
                   areMostly(TContent::Words, others)
               ? level
               : 0;
}

// A few lines tell: reading takes long. So it ends as soon as the lines left can't change the answer.
bool CTornRowsCounter::areMostly(TContent content, const CRows& rows) const
{
    constexpr int samplesCount = 4, enough = samplesCount / 2;
    for (int i = 0, count = 0; i < samplesCount && count + samplesCount - i >= enough; ++i) {
        const TContent found = read(rows[i * rows.Size() / samplesCount].Rect);
        if ((found == content || found == TContent::Range) && ++count == enough)
            return true;
    }
    return false;
}

// A figure has digits with a mark between them, or is as long as the number of a customer, and has hardly a letter but
// those of a currency. With a dash it may be a name as well, as that of an age group.
CTornRowsCounter::TContent CTornRowsCounter::read(const CSRect& line) const
{
    constexpr int maxLetters = 3, minDigits = 5; // more than the number of a page or a year
    const auto isDigit = [](char16_t character) { return Unicode::GetDigits().Has(character); };
    const auto isLetter = [](char16_t character) { return Unicode::GetLetters().Has(character); };
    const auto text = context.Recognizer->RecognizeRect(
        GetRectToRecognize(*context.PageObjects, *context.Recognizer, line), /*isInverted*/ false, false, 0);
    if (text->Lines.Size() != 1)
        return TContent::Other;
    Vtl::CUnicodeString characters;
    for (const auto& word : text->Lines[0].Words)
        characters += word.Variants[0].Text;
    if (std::ranges::count_if(characters, isLetter) > maxLetters)
        return TContent::Words;
    if (characters.find_first_of(u"()[]") != characters.npos)
        return TContent::Other; // the number of a formula
    const bool isLongNumber = std::ranges::search_n(characters, minDigits, true, {}, isDigit).size() > 0;
    TContent content = isLongNumber ? TContent::Figure : TContent::Other;
    for (std::size_t i = 1; i + 1 < characters.size(); ++i) {
        const char16_t mark = characters[i];
        if (!isDigit(characters[i - 1]) || !isDigit(characters[i + 1]) || isDigit(mark) || isLetter(mark))
            continue;
        if (mark == u'-' || mark == u'\u2013')
            return TContent::Range;
        content = TContent::Figure;
    }
    return content;
}

int CTornRowsCounter::countLevelLines(const CRows& lines, const CRows& others) const
{
    const int tolerance = lineHeight / 8;
    return static_cast<int>(std::ranges::count_if(lines, [&](const CRow& line) {
        return std::ranges::any_of(
            others, [&](const CRow& other) { return std::abs(other.Baseline - line.Baseline) <= tolerance; });
    }));
}

// From top to bottom. Small signs above or below a line belong to it.
CRows CTornRowsCounter::findRows(const CSRect& rect) const
{
    Vtl::CArray<const CWordFragment*> words;
    for (const CWordFragment* const word : CollectObjectsInRect(*page.WordFragments, rect))
        if (word->HasKernel())
            words.Add(word);
    std::ranges::sort(words, {}, &CWordFragment::KernelEnd);
    CRows rows;
    for (auto first = words.begin(), last = first; first != words.end(); first = last) {
        last = std::find_if(first, words.end(),
            [&](const CWordFragment* word) { return word->KernelEnd - (*first)->KernelEnd > lineHeight / 3; });
        CRow row{.Baseline = first[(last - first) / 2]->KernelEnd, .Rect = {}};
        for (const CWordFragment* word : std::ranges::subrange(first, last))
            row.Rect |= word->GetRect();
        rows.Add(row);
    }
    return rows;
}

}

void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    features.AddOnDemand("TornRows", [context, blocks] { return CTornRowsCounter(context).Count(blocks); });
    features.AddOnDemand("KeptRows", [context, blocks] { return CTornRowsCounter(context).CountKept(blocks); });
}

}
