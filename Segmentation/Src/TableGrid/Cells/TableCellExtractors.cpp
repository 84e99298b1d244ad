#include "TableGrid/Cells/TableCellExtractors.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableCellLinesExtractor::CTableCellLinesExtractor(const CPagePtr& page, int textHeight, bool allowVerticalText)
    : page(page), textHeight(textHeight), allowVerticalText(allowVerticalText)
{
}

const Vtl::CPtr<const CLineFragments>& CTableCellLinesExtractor::GetCellLines(const CSRect& cellRect) const
{
    NotBuiltYet("TableGrid");
    auto& lines = answers.GetOrCreate(cellRect);
    lines = new CLineFragments;
    return lines;
}

CTableCellPicturesExtractor::CTableCellPicturesExtractor(const CPagePtr& page) : page(page) {}

const Vtl::CArray<CSRect>& CTableCellPicturesExtractor::GetCellPictures(const CSRect& cellRect) const
{
    return answers.GetOrCreate(cellRect);
}

}
