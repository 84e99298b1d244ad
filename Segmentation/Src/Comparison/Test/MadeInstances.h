/*
 * Builds readings for comparator tests straight from data: a test states the kind, blocks, objects
 * and parts, and the instance hands them back as they are. The base class of an instance takes a
 * generator, so an idle one is made from the test's context. GetVote then runs a comparator on a
 * pair of readings and checks the rules of symmetry along the way.
 */
#pragma once

#include "Comparison/InstancesComparatorBase.h"
#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "Models/DocumentModelGenerator.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

// Instances that are what a test says, without any analysis.

namespace Test {

// The whole page.
inline Velmora::CDocumentModelContext ContextOf(const Vtl::CPtr<Corvaine::IPageObjects>& page = CreateBlankPage())
{
    Velmora::CDocumentModelContext context;
    context.PageObjects = page;
    context.SetRegion(page->GetIntermediateRegion());
    return context;
}

// For instances that need one. It yields nothing.
inline Vtl::CPtr<Velmora::CDocumentModelGenerator> CreateIdleGenerator(const Velmora::CDocumentModelContext& context)
{
    class CIdleGenerator final : public Velmora::CDocumentModelGenerator {
        Vtl::CPtr<Velmora::CDocumentModelInstance> GenerateNextInstance() override { return nullptr; }
        Velmora::CQuality CalculateQualityUpperBound() const override { return Velmora::CQuality::BestQuality; }
    };
    const Vtl::CPtr<Velmora::CDocumentModelGenerator> generator = new CIdleGenerator;
    // The generator gets the caller's context, so it works on the same page and region as the
    // instance made with it.
    generator->Initialize(context);
    return generator;
}

// Designated initializers must follow the order of these fields, so .Kind goes before .Blocks and
// .Objects before .Parts. A field that a test leaves out keeps its default.
struct CInstanceContent {
    Velmora::TDocumentModelKind Kind = Velmora::DMK_SingleColumnModel;
    Velmora::CFoundBlocks Blocks = {}; // it covers just these
    Vtl::CPtr<Velmora::CDocumentModelInstance> Wrapped = nullptr;
    Velmora::CDocumentModelObjects Objects = {}; // without those of its parts
    Velmora::CDocumentModelInstances Parts = {};
};

// Answers from its content alone. The layout and the covered region are both built from Blocks and
// so agree with each other; blocks of the Parts are added to neither.
class CMadeInstance : public Velmora::CDocumentModelInstance {
public:
    CMadeInstance(const Velmora::CDocumentModelContext& context, int quality, const CInstanceContent& content = {})
        : CDocumentModelInstance(*CreateIdleGenerator(context), Velmora::CQuality(quality)), content(content)
    {
    }

    Velmora::TDocumentModelKind GetKind() const override { return content.Kind; }
    // Its own objects come first, then those of the parts, which may have parts in turn. An object
    // listed both here and in a part would be collected twice.
    void CollectObjects(Velmora::CDocumentModelObjects& objects) const override
    {
        objects.AppendArray(content.Objects);
        for (const auto& part : content.Parts)
            part->CollectObjects(objects);
    }
    // Gives the direct parts only, appended to what the array already holds. The pointers are
    // plain ones; the content keeps owning the parts.
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override
    {
        instances.insert(instances.end(), content.Parts.begin(), content.Parts.end());
    }
    const CDocumentModelInstance* GetWrappedInstance() const override { return content.Wrapped; }

private:
    Vtl::CPtr<Velmora::CFoundLayout> BuildFoundLayout() const override
    {
        const Vtl::CPtr<Velmora::CFoundLayout> layout = new Velmora::CFoundLayout;
        for (const auto& block : content.Blocks)
            layout->Root->AddBlock(block);
        return layout;
    }
    // The regions are united, so a place where blocks overlap counts once. Without blocks the
    // region stays empty.
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override
    {
        const Velmora::CRegionPtr covered = Velmora::CreateEmptyRegion();
        for (const auto& block : content.Blocks)
            covered->UniteWith(block->GetRegion());
        return covered;
    }

    // Held by value because callers pass temporaries, and const so that a layout or region built
    // from it cannot fall out of step.
    const CInstanceContent content;
};

inline Vtl::CPtr<Velmora::CDocumentModelInstance> MakeInstance(
    const Velmora::CDocumentModelContext& context, int quality, const CInstanceContent& content = {})
{
    return new CMadeInstance(context, quality, content);
}

// With these areas, on the context's region.
inline Vtl::CPtr<Velmora::CDocumentModelInstance> MakeCompoundPage(
    const Velmora::CDocumentModelContext& context, const Velmora::CDocumentModelInstances& areas)
{
    return new Velmora::CCompoundPageDocumentModelInstance(
        *CreateIdleGenerator(context), Velmora::CQuality(500), context.GetRegion(), areas);
}

// The vote on the pair. It must turn with the pair, and there is none between a reading and itself.
inline int GetVote(const Velmora::CInstancesComparatorBase& comparator, const Velmora::CDocumentModelInstance& first,
    const Velmora::CDocumentModelInstance& second)
{
    // A positive vote speaks for the first reading: if the pair gives 16, the turned pair must
    // give -16. The two checks below report a failure without the name of the case, which only the
    // caller knows.
    const int vote = comparator.Compare({first, second});
    EXPECT_EQ(comparator.Compare({second, first}), -vote);
    EXPECT_EQ(comparator.Compare({first, first}), 0);
    return vote;
}

}
