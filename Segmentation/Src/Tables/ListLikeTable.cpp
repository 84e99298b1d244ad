#include "Tables/ListLikeTable.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Text/Lists/EnumerationParsers.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/Characters.h"

// Lists of one table may have their markers in different columns: sub-items stand further right. So the items are taken
// column by column, and each column is rated. The table is a list if the mean over all its rows reaches one half; rows
// without an item count as the worst. Reading takes long, so it comes last, and only if it can still turn the answer.

namespace Velmora {

namespace {

// The items on both sides of one column boundary. Both arrays are of one length.
struct CListItems {
    CTableCells Markers, Texts;
};

bool hasRules(const CTableStructure& table, bool isVertical)
{
    const CSplitPointsLengths lengths = CalculateInnerLengths(table.GetGrid(), isVertical, SPT_Explicit);
    return lengths.Typed > std::min(6 * table.GetTextHeight(), lengths.Total / 16);
}

CListItems collectItems(const CTableStructure& table, const CTableSplitPoint& boundary)
{
    const CSRect& tableRect = table.GetRect();
    const auto hasTextBefore = [&](const CTableCell& cell) {
        const CSRect before = GetStripBeside(cell.GetRect(), S_Left, tableRect.left);
        return !before.IsEmpty() && HasObjectsInRect(*table.GetLines(), before);
    };
    CListItems items;
    for (const CTableCell* marker : boundary.CellsBefore) {
        if (marker->GetOccupiedRect().IsEmpty() || marker->GetNeighboursCount(S_Right) != 1)
            continue;
        const CTableCell& text = marker->GetSingleNeighbour(S_Right);
        if (!text.GetOccupiedRect().IsEmpty() && text.GetRect().right == tableRect.right &&
            text.GetNeighboursCount(S_Left) == 1 && !hasTextBefore(*marker)) {
            items.Markers.Add(marker);
            items.Texts.Add(&text);
        }
    }
    return items;
}

int getLinesWidth(const CTableCells& cells)
{
    int width = 0;
    for (const CTableCell* cell : cells) {
        for (const CLineFragment* line : cell->GetLineFragments())
            width += line->GetRect().Width();
    }
    return width;
}

class CListJudge {
public:
    CListJudge(const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer)
        : page(page),
          recognizer(recognizer),
          languageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
          isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source),
          parsers(GetEnumerationParsers(languageGroup))
    {
    }

    // Exact only if it reaches the minimum.
    CQuality Rate(const CListItems& items, CQuality minQuality) const;

private:
    CQuality rateAlignment(const CTableCells& texts) const;
    CQuality rateMarkers(const CTableCells& cells) const;
    // These are empty if the cell holds no text, or several lines.
    Vtl::CUnicodeString readCell(const CTableCell& cell) const;
    Vtl::CUnicodeString extractSourceText(const CTableCell& cell) const;
    Vtl::CUnicodeString recognizeText(const CTableCell& cell) const;

    const Corvaine::IPageObjects& page;
    Corvaine::IRecognizer* const recognizer;
    const int languageGroup;
    const bool isSourceText;
    const Vtl::CArray<const CEnumerationParser*> parsers;
};

CQuality CListJudge::Rate(const CListItems& items, CQuality minQuality) const
{
    CQuality quality = rateAlignment(items.Texts);
    if (quality >= minQuality) {
        const int markersWidth = getLinesWidth(items.Markers);
        quality = quality * CalculateAscendingQuality(getLinesWidth(items.Texts), markersWidth, 3 * markersWidth);
    }
    return quality >= minQuality ? quality * rateMarkers(items.Markers) : quality;
}

// By the share of lines in cells whose text doesn't begin where most do.
CQuality CListJudge::rateAlignment(const CTableCells& texts) const
{
    const auto getLeft = [this](const CTableCell& cell) {
        return (isSourceText ? cell.GetKernelRect() : cell.GetContentsRect()).left;
    };
    Vtl::CArray<int> lefts;
    for (const CTableCell* cell : texts)
        lefts.Add(getLeft(*cell));
    const int usualLeft = GetMedian(std::move(lefts));

    int linesCount = 0, shiftedCount = 0;
    for (const CTableCell* cell : texts) {
        const CCellContentsProfile& profile = cell->GetContentsProfile(isSourceText);
        linesCount += profile.LinesCount;
        if (std::abs(getLeft(*cell) - usualLeft) > profile.MedianLineHeight / 2)
            shiftedCount += profile.LinesCount;
    }
    return linesCount == 0 ? CQuality::WorstQuality
                           : CalculateDescendingQuality(Vtl::rational(shiftedCount, linesCount), {1, 10}, {4, 10});
}

// By the share of markers of the most frequent kind, if that is half of the cells. Cells that can't be read are no
// markers.
CQuality CListJudge::rateMarkers(const CTableCells& cells) const
{
    Vtl::CArray<int> counts(parsers.Size());
    int best = 0;
    for (int i = 0; i < cells.Size(); ++i) {
        const Vtl::CUnicodeString text = readCell(*cells[i]);
        if (text.empty())
            continue;
        for (int k = 0; k < parsers.Size(); ++k) {
            const auto marker = parsers[k]->Parse(text, /*allowTextAfterSuffix*/ true);
            // A speck may stand behind a closed marker.
            if (marker && std::ssize(text) - marker->End <= (marker->Suffix != 0))
                best = std::max(best, ++counts[k]);
        }
        const int unread = cells.Size() - i - 1;
        if (best + unread <= cells.Size() / 2)
            return CQuality::WorstQuality;
    }
    return best < cells.Size() / 2 ? CQuality::WorstQuality : QualityOfRatio(best, cells.Size());
}

Vtl::CUnicodeString CListJudge::readCell(const CTableCell& cell) const
{
    if (cell.IsEmpty())
        return {};
    return isSourceText ? extractSourceText(cell) : recognizeText(cell);
}

Vtl::CUnicodeString CListJudge::extractSourceText(const CTableCell& cell) const
{
    Vtl::CUnicodeString text;
    if (cell.GetContentsProfile(/*useKernels*/ true).LinesCount != 1)
        return text;
    CLines lines = cell.GetLineFragments();
    Vtl::QuickSort(lines, ByLeft);
    for (const CLineFragment* line : lines) {
        Vtl::CRect rect = line->GetRect();
        page.ConvertToSource(rect);
        line->ExtractXText(rect, text);
    }
    return text;
}

Vtl::CUnicodeString CListJudge::recognizeText(const CTableCell& cell) const
{
    if (recognizer == nullptr || !recognizer->IsAvailable() || Glossaro::IsHardToReadLanguageGroup(languageGroup))
        return {};
    const Vtl::CRect rect = GetRectToRecognize(page, *recognizer, cell.GetContentsRect());
    const auto recognized = recognizer->RecognizeRect(rect, /*isInverted*/ false, false, /*orientation*/ 0);
    Vtl::CUnicodeString text;
    if (recognized->Lines.Size() == 1) {
        for (const Corvaine::CRecognizedWord& word : recognized->Lines[0].Words)
            text += word.Variants[0].Text;
    }
    return text;
}

}

bool IsListLikeTable(const CTableDocumentModelObject& table, Corvaine::IRecognizer* recognizer)
{
    constexpr CQuality minQuality(512);
    const CTableStructure& structure = *table.GetTable().Structure;
    if (structure.GetTextHeight() == -1 || hasRules(structure, true) || hasRules(structure, false))
        return false;

    Vtl::CArray<CListItems> columns;
    int itemsCount = 0;
    for (const auto& boundary : structure.GetGrid().GetVertical()) {
        const CListItems items = collectItems(structure, *boundary);
        if (!items.Markers.empty())
            columns.Add(items);
        itemsCount += items.Markers.Size();
    }

    // Sums of the qualities of rows: what the table needs, and what the columns to come can give at best.
    const CListJudge judge(*table.GetSource(), recognizer);
    int needed = minQuality.Value() * structure.GetRowsCount();
    int possible = CQuality::BestQuality.Value() * itemsCount;
    for (const CListItems& items : columns) {
        if (needed > possible)
            return false;
        const int count = items.Markers.Size();
        possible -= CQuality::BestQuality.Value() * count;
        const CQuality minColumnQuality(std::max(needed - possible, 0) / count);
        const CQuality quality = judge.Rate(items, minColumnQuality);
        if (quality < minColumnQuality)
            return false;
        needed -= quality.Value() * count;
    }
    return needed <= 0;
}

}
