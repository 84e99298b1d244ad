/*
 * Keeps the parts of a context consistent when they are set, and answers questions about it from
 * its flags, its table parameters and the language data of the page.
 */
#include "Context/DocumentModelContext.h"

#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

void CDocumentModelContext::SetRegion(const Vtl::CPtr<const Image::IRegion>& newRegion)
{
    rect = GetRegionRect(*newRegion);
    region = newRegion;
}

void CDocumentModelContext::SetRxycPage(const Vtl::CPtr<CRxycPage>& page)
{
    Vtl::CheckInternal(!Has(AF_TextOnlyAnalysis) || (!page && !rxycPage));
    rxycPage = page;
}

CRxycPage* CDocumentModelContext::GetRxycPage() const
{
    Vtl::CheckInternal(!Has(AF_TextOnlyAnalysis) || !rxycPage);
    // The outer cast is unchecked; it holds because SetRxycPage, the one place that fills the
    // field, accepts nothing but a CRxycPage.
    return static_cast<CRxycPage*>(static_cast<CRectangularObject*>(rxycPage));
}

bool CDocumentModelContext::IsCjkText() const
{
    return Glossaro::IsHieroglyphicLanguageGroup(PageObjects->GetLanguageInfo()->GetLanguageGroup());
}

bool CDocumentModelContext::IsSourceText() const
{
    return PageObjects->GetLanguageInfo()->TextType == Corvaine::TT_Source;
}

bool CDocumentModelContext::IsFullTableDetectionAllowed() const
{
    return !Has(AF_ProhibitWhiteTables) &&
           !(TableAnalysisParams && TableAnalysisParams->Has(TTableOption::SplitOnlyBySeparators));
}

bool CDocumentModelContext::IsEqualTo(const CDocumentModelContext& other) const
{
    // Recognizer, callback, enabled models and page cut are left out of the comparison. Regions
    // are compared last, once their rectangles agree, and must be set by then.
    return PageObjects == other.PageObjects && TableAnalysisParams == other.TableAnalysisParams &&
           AnalysisFlags == other.AnalysisFlags && rect == other.rect && region->IsEqualTo(*other.region);
}

}
