#include "CompoundPage/Splits/PageSimpleSplit.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CPageSimpleSplit::CPageSimpleSplit(const CPageArea& area, const CPageContent& content, CSInterval gap, bool isVertical)
    : CPageSplit(PSK_Simple), area(area), content(content), gap(gap), isVertical(isVertical)
{
    NotBuiltYet("CPageSimpleSplit");
}

int CPageSimpleSplit::GetDistanceToAreaBorder() const
{
    return 0;
}

CSInterval CPageSimpleSplit::GetWhiteGap() const
{
    return gap;
}

int CPageSimpleSplit::GetWhiteGapWidth(bool) const
{
    return gap.Length();
}

bool CPageSimpleSplit::HasObjectsAcrossCut() const
{
    return false;
}

const CSeparatorVariants& CPageSimpleSplit::GetSeparatorsAlongCut() const
{
    static const CSeparatorVariants none;
    return none;
}

const CSeparatorVariants& CPageSimpleSplit::GetSeparatorsAcrossCut() const
{
    return GetSeparatorsAlongCut();
}

int CPageSimpleSplit::GetSeparatorsLengthAlongCut(bool) const
{
    return 0;
}

const CPageSimpleSplit::CLines& CPageSimpleSplit::GetLinesBeforeCut() const
{
    static const CLines none;
    return none;
}

const CPageSimpleSplit::CLines& CPageSimpleSplit::GetLinesAfterCut() const
{
    return GetLinesBeforeCut();
}

int CPageSimpleSplit::GetEffectiveGapWidth(bool) const
{
    return gap.Length();
}

CQuality CPageSimpleSplit::CalculateAreaQuality(bool) const
{
    return CQuality::BestQuality;
}

Vtl::CArray<CRegionPtr> CPageSimpleSplit::GetSubAreaRegions() const
{
    return {};
}

}
