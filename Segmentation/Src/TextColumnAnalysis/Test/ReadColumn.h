/*
 * Turns a page into a single column for tests, either as the bare description or as the context
 * that the analyzers work on.
 */
#pragma once

#include "Rxyc/RxycPage.h"
#include "TextColumnAnalysis/ColumnContext.h"

namespace Test {

// The whole page as one column.
inline Velmora::CDocumentModelContext DescribeColumn(
    const Vtl::CPtr<Corvaine::IPageObjects>& page, Velmora::CAnalysisFlags flags = {})
{
    using namespace Velmora;
    CDocumentModelContext column;
    column.PageObjects = page;
    column.Recognizer = new Corvaine::IRecognizer;
    column.AnalysisFlags = flags;
    column.SetRegion(page->GetIntermediateRegion());
    // Built from the column's region, so the region has to be set first.
    column.SetRxycPage(new CRxycPage(*column.GetRegion(), page));
    return column;
}
inline Velmora::CColumnContext ReadColumn(
    const Vtl::CPtr<Corvaine::IPageObjects>& page, Velmora::CAnalysisFlags flags = {})
{
    return Velmora::CColumnContext(DescribeColumn(page, flags));
}

}
