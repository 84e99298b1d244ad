/*
 * Rates how well two tables go together and keeps the rectangle around them and their captions.
 * The tables stay the same for the object's life, so their likeness and their own quality are
 * combined once, at construction. Captions may change later, so their factor is worked out at each
 * call of GetQuality and the rectangle after each change.
 */
#include "Tables/TwinTablesDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode twinTablesIds;

namespace {

constexpr CQuality differentQuality(512);

// In which the differences of two tables are measured: the height of their text or, without text, half of that of a
// row.
int calculateLengthUnit(const CTableStructure& first, const CTableStructure& second)
{
    // -1 stands for an unknown height; if just one is known, it is the larger of the two and
    // serves for both tables.
    const int a = first.GetTextHeight(), b = second.GetTextHeight();
    if (a != -1 && b != -1)
        return (a + b) / 2;
    if (a != -1 || b != -1)
        return std::max(a, b);
    // Two tables 200 high with 4 and 6 rows give 200 / 10 + 1 = 21. The 1 keeps the unit above 0
    // when rows are very low.
    return std::max(first.GetRect().Height(), second.GetRect().Height()) /
               (first.GetRowsCount() + second.GetRowsCount()) +
           1;
}

// The widths of all words in the top header.
int calculateHeaderTextWidth(const CTableStructure& table)
{
    int width = 0;
    for (int row = 0; row < table.GetHeaderExtents().TopRows; ++row) {
        for (const CTableCell* cell : table.GetGrid().GetHorizontal()[row]->CellsBefore) {
            for (const CLineFragment* line : cell->GetLineFragments()) {
                for (const auto& word : line->GetWordFragments())
                    width += word->GetRect().Width();
            }
        }
    }
    return width;
}

CQuality compareHeaders(const CTableStructure& first, const CTableStructure& second)
{
    // Another number of header rows halves the rating, whatever the words are.
    if (first.GetHeaderExtents().TopRows != second.GetHeaderExtents().TopRows)
        return differentQuality;
    // Widths of 500 and 300 differ by 200: the quality falls from 800 / 8 = 100 on and is 0 at
    // 800. If just one header has words, difference and sum are equal, which gives 0.
    const int a = calculateHeaderTextWidth(first), b = calculateHeaderTextWidth(second);
    return CalculateDescendingQuality(std::abs(a - b), (a + b) / 8, a + b);
}

CQuality calculateSimilarity(const CTableStructure& first, const CTableStructure& second)
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    const int unit = calculateLengthUnit(first, second);
    // The 1 keeps the end of the ramp above its start even for the smallest unit.
    const auto compareEnds = [&](int end, int otherEnd) {
        return CalculateDescendingQuality(std::abs(end - otherEnd), unit / 4, unit + 1);
    };
    const CQuality columns =
        first.GetColumnsCount() == second.GetColumnsCount() ? CQuality::BestQuality : differentQuality;
    // As this is a product, one factor of 0 rules the pair out. Left and right sides aren't
    // compared, since the tables stand side by side.
    return compareEnds(a.top, b.top) * compareEnds(a.bottom, b.bottom) *
           CalculateDescendingQuality(std::abs(a.Width() - b.Width()), unit, 3 * unit + 1) * columns *
           compareHeaders(first, second);
}

}

CTwinTablesDocumentModelObject::CTwinTablesDocumentModelObject(const Vtl::CPtr<const CTableStructure>& first,
    const Vtl::CPtr<const CTableStructure>& second, const CPagePtr& source)
    : CDocumentModelObject(DMOT_TwinTables, twinTablesIds.GenerateId(), source),
      first(first),
      second(second),
      tablesQuality(calculateSimilarity(*first, *second) *
                    CQuality::CombineGeometricQualities(first->GetQuality(), 1, second->GetQuality(), 1))
{
    SetRect(first->GetRect() | second->GetRect());
}

CQuality CTwinTablesDocumentModelObject::GetQuality() const
{
    // Captions of quality 0 still leave 768 of 1024, so bad ones take away at most a quarter.
    constexpr CQuality worstCaptionsFactor(768);
    CQuality captions = CQuality::BestQuality;
    for (const CCaption* caption : GetCaptions())
        captions = captions * caption->GetQuality();
    return tablesQuality * (captions | worstCaptionsFactor);
}

void CTwinTablesDocumentModelObject::OnCaptionChanged()
{
    // Starts from the tables and not from the present rectangle, which would keep the room of a
    // caption that is gone.
    SetRect(first->GetRect() | second->GetRect() | GetCaptionsRect());
}

}
