// A block that swallows thousands of words one by one has hundreds of neighbours all the while. To rate them all anew
// after each merge would be quadratic, and needless: the quality changes only for the neighbours of the word.
//
// So each group keeps its possible partners in a heap of its own and shows the builder only the best. A pair lies in
// the heap of the group that was merged last (at the start: that comes first by its rectangle), which the calculator
// sees as the first. The builder orders the pairs of one group by quality, then by the partner's rectangle: neither
// depends on the group's own rectangle, so the heap stays in order while the group grows.
//
// In a merge the group with more neighbours lives on and keeps its heap. It adds the neighbours of the other group, and
// those that have taken over their pair since its last merge. Outdated entries are dropped when they come to the top.

#include "Text/Blocks/LinesMerger.h"

#include <list>
#include <map>
#include <queue>

namespace Velmora::TextBlockBuilder {

namespace {

class CLinesGroupsContainer final : public IMergeableObjectsContainer<CLinesGroup> {
public:
    CLinesGroupsContainer(const CLines& lines, CTextBlockMergeQualityCalculator& calculator, CQuality threshold);

    CObjects GetObjects() const override;
    CObjects GetConnectedObjects(const CLinesGroup& group) override;
    Vtl::CPtr<CLinesGroup> MergeObjects(const CLinesGroup& first, const CLinesGroup& second) override;
    Vtl::CPtr<CLinesGroup> GetNextPartner(const CLinesGroup& group) override;

    Vtl::CPtr<CTextBlockPart> CreatePart(const CLinesGroup& group) const;

private:
    struct CPartner {
        CQuality Quality;
        CLinesGroup* Group;

        // Whether it is the worse one.
        bool operator<(const CPartner& other) const
        {
            return Quality != other.Quality ? Quality < other.Quality : ByAllSides(other.Group, Group);
        }
    };
    struct CState {
        CLinesGroup* Group = nullptr; // null: absorbed
        std::list<const CLineFragment*> Lines;
        std::priority_queue<CPartner> Partners;
        // Indices of the neighbours that the next merge must rate anew; some may be repeated or gone.
        Vtl::CArray<int> ToBeRated;
    };

    void addGroup(const CSRect& rect, int index);
    void removeGroup(const CLinesGroup& group);
    bool isPresent(const CLinesGroup& group) const { return states[group.Index].Group == &group; }
    void addPartner(int group, int neighbour);
    void takeOverPairs(int group);

    CTextBlockMergeQualityCalculator& calculator;
    const CQuality threshold;
    CObjects groups;            // all that there have been, in the order of their making
    Vtl::CArray<CState> states; // by the index of the group
    std::multimap<CSRect, CLinesGroup*, std::remove_const_t<decltype(ByAllSides)>> presentByRect;
};

CLinesGroupsContainer::CLinesGroupsContainer(
    const CLines& lines, CTextBlockMergeQualityCalculator& calculator, CQuality threshold)
    : calculator(calculator), threshold(threshold)
{
    states.SetSize(lines.Size());
    for (int line = 0; line < lines.Size(); ++line) {
        addGroup(lines[line]->GetRect(), line);
        states[line].Lines.push_back(lines[line]);
        states[line].ToBeRated = calculator.GetNeighbours(line);
    }
    for (int line = 0; line < lines.Size(); ++line)
        for (const int neighbour : states[line].ToBeRated)
            if (ByAllSides(lines[line], lines[neighbour]))
                addPartner(line, neighbour);
}

auto CLinesGroupsContainer::GetObjects() const -> CObjects
{
    CObjects present = groups;
    std::erase_if(present, [this](const auto& group) { return !isPresent(*group); });
    return present;
}

auto CLinesGroupsContainer::GetConnectedObjects(const CLinesGroup& group) -> CObjects
{
    CObjects connected;
    if (const auto best = GetNextPartner(group))
        connected.Add(best);
    // A partner with the very same rectangle goes before better ones.
    for (auto [twin, end] = presentByRect.equal_range(group.GetRect()); twin != end; ++twin)
        if (twin->second != &group)
            connected.Add(twin->second);
    return connected;
}

Vtl::CPtr<CLinesGroup> CLinesGroupsContainer::MergeObjects(const CLinesGroup& first, const CLinesGroup& second)
{
    const bool isFirstKept = calculator.GetNeighboursCount(first.Index) >= calculator.GetNeighboursCount(second.Index);
    const int kept = (isFirstKept ? first : second).Index, absorbed = (isFirstKept ? second : first).Index;
    CState& state = states[kept];
    state.Lines.splice(isFirstKept ? state.Lines.end() : state.Lines.begin(), states[absorbed].Lines);
    state.ToBeRated.AppendArray(calculator.GetNeighbours(absorbed));
    states[absorbed] = {};
    calculator.Unite(kept, absorbed);

    removeGroup(first);
    removeGroup(second);
    addGroup(first.GetRect() | second.GetRect(), kept);
    takeOverPairs(kept);
    return state.Group;
}

// What is dropped here doesn't come back by the group's growing alone: an obstacle stays in the way.
Vtl::CPtr<CLinesGroup> CLinesGroupsContainer::GetNextPartner(const CLinesGroup& group)
{
    for (auto& partners = states[group.Index].Partners; !partners.empty(); partners.pop()) {
        const auto& [quality, partner] = partners.top();
        if (isPresent(*partner) && calculator.CalculateMergeQuality(group, *partner, threshold) == quality)
            return partner;
    }
    return nullptr;
}

Vtl::CPtr<CTextBlockPart> CLinesGroupsContainer::CreatePart(const CLinesGroup& group) const
{
    const auto& lines = states[group.Index].Lines;
    const Vtl::CPtr<CTextBlockPart> part = new CTextBlockPart(*lines.front());
    std::for_each(std::next(lines.begin()), lines.end(), [&](const CLineFragment* line) { part->AddLine(*line); });
    return part;
}

void CLinesGroupsContainer::addGroup(const CSRect& rect, int index)
{
    groups.Add(new CLinesGroup(rect, index));
    states[index].Group = &*groups.back();
    presentByRect.emplace(rect, states[index].Group);
}

void CLinesGroupsContainer::removeGroup(const CLinesGroup& group)
{
    const auto [begin, end] = presentByRect.equal_range(group.GetRect());
    presentByRect.erase(std::find_if(begin, end, [&](const auto& entry) { return entry.second == &group; }));
}

void CLinesGroupsContainer::addPartner(int group, int neighbour)
{
    const CQuality quality = calculator.GetLinesQuality(group, neighbour);
    if (quality >= threshold)
        states[group].Partners.push({quality, states[neighbour].Group});
}

void CLinesGroupsContainer::takeOverPairs(int group)
{
    Vtl::CArray<int> neighbours = std::exchange(states[group].ToBeRated, {});
    std::ranges::sort(neighbours);
    neighbours.erase(std::unique(neighbours.begin(), neighbours.end()), neighbours.end());
    for (const int neighbour : neighbours)
        if (neighbour != group && states[neighbour].Group != nullptr) {
            addPartner(group, neighbour);
            states[neighbour].ToBeRated.Add(group);
        }
}

}

CTextBlockParts MergeLines(const CLines& lines, CTextBlockMergeQualityCalculator& calculator, CQuality threshold)
{
    CLinesGroupsContainer container(lines, calculator, threshold);
    CBestFoundBuilder<CLinesGroup>(calculator, threshold).Build(container);
    CTextBlockParts parts;
    for (const auto& group : container.GetObjects())
        parts.Add(container.CreatePart(*group));
    return parts;
}

}
