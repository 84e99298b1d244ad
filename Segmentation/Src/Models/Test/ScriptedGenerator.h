/*
 * Supplies generators that play a fixed list of steps, with the instances and the page context
 * they need, so that tests can foresee bounds, qualities and the moment of exhaustion. StartScript
 * makes one that is ready to be asked, and Drain empties a generator into a list of qualities.
 * StepCount is the position in the script: bound and exclusiveness are read at the step it points
 * to, and a request plays that step and moves on.
 */
#pragma once

#include "Models/DocumentModelGenerator.h"
#include "Toolset/Test/DrawnPage.h"

#include <optional>
#include <string>

namespace Velmora {

inline CDocumentModelContext MakeTestContext()
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(::Test::DrawPage({"AAA BB"}));
    context.SetRegion(Image::CreateRegion({0, 0, 60, 10}));
    return context;
}

class CScriptedInstance : public CDocumentModelInstance {
public:
    CScriptedInstance(
        const CDocumentModelGenerator& generator, int quality, Vtl::CPtr<const Image::IRegion> part = nullptr)
        : CDocumentModelInstance(generator, CQuality(quality), part)
    {
    }
    TDocumentModelKind GetKind() const override { return DMK_SingleColumnModel; }
    void CollectObjects(CDocumentModelObjects&) const override {}

protected:
    // A new object at each call, so a test can tell a result that was kept from one that was built
    // again.
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override { return new CFoundLayout; }
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override { return GetRegion()->Clone(); }
};

// Finds one text, as large as its region.
class CTextInstance : public CScriptedInstance {
public:
    using CScriptedInstance::CScriptedInstance;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override
    {
        const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
        AddBlocksOfParts<CFoundTextBlock>(*layout->Root, *GetRegion(), CFoundTextProperties{});
        return layout;
    }
};

// One request to a generator: what it promises before, and what it yields.
struct CStep {
    int Bound;
    std::optional<int> Quality = {};
    bool IsExclusive = false; // before the step
};
using CScript = std::vector<CStep>;

// Plays its script, and writes its name into the log at each step.
class CScriptedGenerator : public CDocumentModelGenerator {
public:
    // The log is lent and must outlive the generator; null means that nothing is logged.
    explicit CScriptedGenerator(CScript script, char name = 'a', std::string* log = nullptr)
        : Name(name), script(std::move(script)), log(log)
    {
    }

    const char Name;
    std::size_t StepCount = 0;

private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override
    {
        if (log != nullptr)
            *log += Name;
        // The last step exhausts the generator in the same request that yields its instance.
        // Playing on after that, or playing an empty script, throws from at().
        const CStep& step = script.at(StepCount++);
        if (StepCount == script.size())
            SetExhausted();
        return step.Quality ? new CScriptedInstance(*this, *step.Quality) : nullptr;
    }
    // Throws once the script is played out, whereas IsExclusive then answers false.
    CQuality CalculateQualityUpperBound() const override { return CQuality(script.at(StepCount).Bound); }
    bool IsExclusive() const override { return StepCount < script.size() && script[StepCount].IsExclusive; }

    const CScript script;
    std::string* const log;
};

inline Vtl::CPtr<CScriptedGenerator> StartScript(
    CScript script, const CDocumentModelContext& context = MakeTestContext())
{
    const Vtl::CPtr<CScriptedGenerator> generator = new CScriptedGenerator(std::move(script));
    generator->Initialize(context);
    return generator;
}

// The qualities of all instances that are still to come.
inline std::vector<int> Drain(CDocumentModelGenerator& generator, int minQuality = 0)
{
    std::vector<int> qualities;
    // Takes the quality as generated, not the combined one that ranking lowers; the first null
    // ends it.
    while (const auto instance = generator.GetNextInstanceAtLeast(CQuality(minQuality)))
        qualities.push_back(instance->GetQuality().Value());
    return qualities;
}

}
