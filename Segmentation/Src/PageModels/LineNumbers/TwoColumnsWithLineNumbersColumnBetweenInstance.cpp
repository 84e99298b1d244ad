/*
 * Holds the columns and the numbers that the generator found and turns them into the final layout,
 * the covered region and the statistics of the lines. The right column may be null, so each method
 * that goes through the columns has to check for it.
 */
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"

namespace Velmora {

CTwoColumnsWithLineNumbersColumnBetweenInstance::CTwoColumnsWithLineNumbersColumnBetweenInstance(
    const CDocumentModelGenerator& generator, CQuality quality,
    Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn,
    Vtl::CPtr<const CTextColumnDocumentModelObject> rightColumn,
    Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers)
    : CDocumentModelInstance(generator, quality),
      leftColumn(std::move(leftColumn)),
      rightColumn(std::move(rightColumn)),
      numbers(std::move(numbers))
{
    // The parameters hide the members of the same name and have been moved from by now; without
    // "this" the check would fail for good input.
    Vtl::CheckInternal(this->leftColumn != nullptr && this->numbers != nullptr);
}

void CTwoColumnsWithLineNumbersColumnBetweenInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    objects.Add(leftColumn);
    if (rightColumn)
        objects.Add(rightColumn);
    objects.Add(numbers);
}

Vtl::CPtr<CFoundLayout> CTwoColumnsWithLineNumbersColumnBetweenInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    creator.AddObject(*leftColumn, *leftColumn->GetRegion());
    if (rightColumn)
        creator.AddObject(*rightColumn, *rightColumn->GetRegion());
    creator.AddTextRegion(numbers->GetRegion(), *GetRegion(), /*isInverted*/ false, FTK_Region, /*isAdditional*/ false);
    return creator.GetFoundLayout();
}

// The white between a column and the numbers counts, too, as far as both reach.
Vtl::CPtr<const Image::IRegion> CTwoColumnsWithLineNumbersColumnBetweenInstance::BuildCoveredRegion() const
{
    const CSRect& numbersRect = numbers->GetRect();
    const CRegionPtr covered = Image::CreateRegion(numbersRect);
    for (const auto& column : {leftColumn, rightColumn}) {
        if (!column)
            continue;
        const CSRect& rect = column->GetRect();
        // For a column at x 100 to 400, y 50 to 900, and numbers at x 420 to 450, y 60 to 880, the
        // bridge is x 100 to 450, y 60 to 880.
        CSRect bridge = rect | numbersRect;
        bridge.top = std::max(rect.top, numbersRect.top);
        bridge.bottom = std::min(rect.bottom, numbersRect.bottom);
        covered->UniteWithRect(bridge);
        covered->UniteWithRect(rect);
    }
    return covered;
}

// Weighted by the heights of the columns; -1: none has anything to measure.
int CTwoColumnsWithLineNumbersColumnBetweenInstance::getMean(
    int (CTextColumnDocumentModelObject::*getStatistic)() const) const
{
    int sum = 0, weight = 0;
    for (const auto& column : {leftColumn, rightColumn}) {
        // A missing column counts like one without a value, so it is never dereferenced below.
        // With means of 30 and 34 and heights of 600 and 200 the result is 24800 / 800 = 31.
        if (const int value = column ? ((*column).*getStatistic)() : -1; value != -1) {
            sum += value * column->GetRect().Height();
            weight += column->GetRect().Height();
        }
    }
    return weight == 0 ? -1 : sum / weight;
}

}
