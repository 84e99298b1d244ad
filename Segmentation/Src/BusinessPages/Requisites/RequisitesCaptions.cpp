/*
 * Turns text over the requisites into their caption. For the text above, the lowest row there is
 * taken, refused unless it is centred and stands free of rules and of the row before it, and its
 * rectangle is then read anew beside the seals, a paragraph for each line.
 */
#include "BusinessPages/Requisites/RequisitesCaptions.h"

namespace Velmora {

// Empty: there is none, or a part of it is light on dark ground.
static CSRect findLastRowAbove(const CLines& lines, const CSRect& rect)
{
    const auto end =
        std::ranges::find_if(lines, [&](const CLineFragment* line) { return line->GetRect().bottom >= rect.top; });
    CSRect row;
    for (auto line = lines.begin(); line != end; ++line) {
        // The lines are ordered by bottom, so end[-1], read only if the loop runs, is the lowest
        // one above.
        if (!Intersects(GetRows((*line)->GetRect()), GetRows(end[-1]->GetRect())))
            continue;
        if ((*line)->IsInverted)
            return {};
        row |= (*line)->GetRect();
    }
    return row;
}

bool IsCentredHeading(const CSRect& row, const CSRect& text)
{
    // A row 20 high needs more than 61 free on both sides, and centres less than 40 apart.
    const int minIndent = 3 * row.Height() + 1;
    return row.left - text.left > minIndent && text.right - row.right > minIndent &&
           std::abs(GetCenterX(row) - GetCenterX(text)) < 2 * row.Height();
}

void AddRequisitesCaption(CRequisitesDocumentModelObject& requisites, const CSRect& rect, const CRequisitesPage& page,
    const CSealsAndSignatures& seals)
{
    CParagraphs paragraphs;
    for (const auto& line : ExtractLinesBesideSeals(page, *Image::CreateRegion(rect), seals).Lines)
        paragraphs.Add(CParagraphDocumentModelObject::FromLine(line, TA_Undefined));
    if (!paragraphs.empty())
        requisites.SetCaption(CCaption(std::move(paragraphs)), CS_Above);
}

void AddRequisitesCaptionFromTextAbove(CRequisitesDocumentModelObject& requisites, const CRequisitesPrint& above,
    const CSRect& textRect, const CRequisitesPage& page, const CSealsAndSignatures& seals)
{
    const CSRect rect = requisites.GetRect(), row = findLastRowAbove(above.Lines, rect);
    if (requisites.HasCaption(CS_Above) || row.IsEmpty() || !IsCentredHeading(row, textRect))
        return;
    // A rule counts if it lies strictly between the two and shares columns with both.
    const bool isRuledOff = std::ranges::any_of(above.Rules, [&](const CBlackSeparator* rule) {
        const CSInterval columns = GetColumns(rule->GetRect()), rows = GetRows(rule->GetRect());
        return Intersects(columns, GetColumns(row)) && Intersects(columns, GetColumns(rect)) &&
               rows.start > row.bottom && rows.end < rect.top;
    });
    const CSRect previousRow = findLastRowAbove(above.Lines, row);
    // With a text height of 30 and 60 down to the requisites, a previous row less than 20 away
    // makes this one part of the text.
    const bool isPartOfText =
        !previousRow.IsEmpty() && row.top - previousRow.bottom < std::min(page.TextHeight, (rect.top - row.bottom) / 3);
    if (!isRuledOff && !isPartOfText)
        AddRequisitesCaption(requisites, row, page, seals);
}

}
