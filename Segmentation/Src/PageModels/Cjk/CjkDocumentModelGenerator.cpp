#include "PageModels/Cjk/CjkDocumentModelGenerator.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "Models/NestedLayouts.h"
#include "PageModels/Cjk/CjkDocumentModelInstance.h"
#include "PageModels/Cjk/CjkPageCut.h"
#include "PageModels/DerivedPagesCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

CDerivedPagesCache turnedPages(Corvaine::RT_CounterClockwise, /*isMirrored*/ false);

// Those that can read a part of a page.
constexpr CDocumentModelKinds blockModels{DMK_CompoundPageModel, DMK_SingleColumnModel, DMK_ExhaustiveSingleColumnModel,
    DMK_MultyColumnModel, DMK_OnePictureModel, DMK_EmptyPageModel, DMK_TextOnlyModel, DMK_EmergencyModel};

// Characters in columns stand in a grid, and would pass for these kinds of tables.
Vtl::CPtr<ITableAnalysisParams> restrictForTurnedPage(const ITableAnalysisParams* params)
{
    const Vtl::CPtr<ITableAnalysisParams> result = params ? params->Clone() : new CTableAnalysisParams;
    result->Set(TTableOption::ProhibitFilledLinesModel, true);
    result->Set(TTableOption::ProhibitSingleLineModel, !result->Has(TTableOption::SingleLine)); // the host's wish holds
    result->Set(TTableOption::ProhibitDigitBodyModel, true);
    return result;
}

CDocumentModelInstances takeBestInstances(const Vtl::CArray<Vtl::CPtr<CDocumentModelGenerator>>& generators)
{
    CDocumentModelInstances instances;
    for (CDocumentModelGenerator* generator : generators) {
        if (const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality))
            instances.Add(instance);
    }
    return instances;
}

}

void CCjkDocumentModelGenerator::CreateModuleCache()
{
    turnedPages.Create();
}

void CCjkDocumentModelGenerator::DestroyModuleCache()
{
    turnedPages.Destroy();
}

void CCjkDocumentModelGenerator::Prepare()
{
    Cjk::CBlocks blocks = Cjk::CutByTextDirection(context);
    if (std::ranges::none_of(blocks, &Cjk::CBlock::IsVertical)) {
        horizontalGenerators.Add(StartNestedContest(context));
    } else if (blocks.Size() == 1) {
        addVerticalGenerator(*context.GetRegion());
    } else {
        Cjk::FinishBlocks(blocks, *context.GetRegion(), *context.PageObjects->GetContent());
        for (const Cjk::CBlock& block : blocks) {
            if (block.IsVertical())
                addVerticalGenerator(*block.Region);
            else
                addHorizontalGenerator(block.Region);
        }
    }
}

Vtl::CPtr<CDocumentModelInstance> CCjkDocumentModelGenerator::GenerateNextInstance()
{
    CDocumentModelInstances horizontal = takeBestInstances(horizontalGenerators);
    CDocumentModelInstances vertical = takeBestInstances(verticalGenerators);
    SetExhausted();
    if (horizontal.empty() && vertical.empty())
        return nullptr;
    return new CCjkDocumentModelInstance(*this, std::move(horizontal), std::move(vertical));
}

CQuality CCjkDocumentModelGenerator::CalculateQualityUpperBound() const
{
    CQuality bound = CQuality::WorstQuality;
    for (const auto* generators : {&horizontalGenerators, &verticalGenerators}) {
        for (const CDocumentModelGenerator* generator : *generators)
            bound = std::max(bound, generator->GetQualityUpperBound());
    }
    return bound;
}

void CCjkDocumentModelGenerator::addHorizontalGenerator(const CRegionPtr& region)
{
    CDocumentModelContext block = context;
    block.SetRegion(region);
    block.EnabledModels &= blockModels;
    horizontalGenerators.Add(StartNestedContest(block));
}

void CCjkDocumentModelGenerator::addVerticalGenerator(const Image::IRegion& region)
{
    CDocumentModelContext block = context;
    block.PageObjects = turnedPages.GetDerivedPage(context.PageObjects);
    block.SetRegion(CFoundLayoutConverter(*context.PageObjects, *block.PageObjects).ConvertRegion(region));
    block.SetRxycPage(nullptr);
    block.TableAnalysisParams = restrictForTurnedPage(context.TableAnalysisParams);
    block.EnabledModels &= blockModels;
    // A page that may not be divided can still have text of both directions, and only these models read both.
    if (context.Has(AF_ProhibitMixedDirection) &&
        HasObjectsInRect(*block.PageObjects->GetContent()->VertWordFragments, block.GetRect()))
        block.EnabledModels &= {DMK_TextOnlyModel, DMK_EmergencyModel};
    block.AnalysisFlags |= {AF_ProhibitWhiteTables, AF_RotatedImage};
    verticalGenerators.Add(StartNestedContest(block));
}

}
