/*
 * Holds sets of feature names and the values that go with them, matched by position. A set shares
 * its content among copies and looks up the registered infos when one is asked for. Values are
 * gathered one by one in a temporary object, turned into an array and then narrowed or reordered
 * to the set that a model wants. A name need not be registered until its info is asked for.
 */
#include "Platform/Classification/ObjectFeatures.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

// Looks up what is registered only when that has changed: a set is used for thousands of objects a page.
struct CFeaturesSet::CContent {
    Vtl::CArray<Vtl::CUnicodeString> Names;
    Vtl::CArray<const CFeatureInfo*> Infos; // null: not registered
    // The map's version starts at 1, so 0 forces a lookup.
    int InfosVersion = 0;
};

CFeaturesSet CFeaturesSet::GetGroup(const Vtl::CUnicodeString& group)
{
    CFeaturesSet result;
    const auto& map = CFeatureInfo::GetMap();
    // Full names of a group share a prefix and so lie together in the sorted map; the walk starts
    // at the bare prefix and ends at the first item of another group.
    for (auto i = map.lower_bound(CFeatureInfo::GetFullName(group, {})); i != map.end(); ++i) {
        if (i->second->GetGroup() != group)
            break;
        result.Add(i->first);
    }
    return result;
}

int CFeaturesSet::Size() const
{
    return content ? content->Names.Size() : 0;
}

const Vtl::CUnicodeString& CFeaturesSet::GetName(int i) const
{
    Vtl::CheckInternal(content != nullptr);
    return content->Names[i];
}

const CFeatureInfo& CFeaturesSet::GetFeatureInfo(int i) const
{
    Vtl::CheckInternal(content != nullptr);
    auto& [names, infos, infosVersion] = *content;
    if (infosVersion != CFeatureInfo::GetMapVersion()) {
        infos.clear();
        for (const auto& name : names) {
            const auto found = CFeatureInfo::GetMap().find(name);
            infos.Add(found != CFeatureInfo::GetMap().end() ? found->second : nullptr);
        }
        // Read again after the lookups, because the first GetMap call raises the version itself.
        infosVersion = CFeatureInfo::GetMapVersion();
    }
    Vtl::CheckInternal(infos[i] != nullptr);
    return *infos[i];
}

int CFeaturesSet::Find(const Vtl::CUnicodeString& name) const
{
    for (int i = 0; i < Size(); ++i) {
        if (GetName(i) == name)
            return i;
    }
    return -1;
}

// The same names in another order make a different set, since values go by position.
bool CFeaturesSet::operator==(const CFeaturesSet& other) const
{
    return content == other.content ||
           (Size() == other.Size() && (Size() == 0 || content->Names == other.content->Names));
}

void CFeaturesSet::Add(const Vtl::CUnicodeString& name)
{
    // What copies share stays as it is.
    if (!content || content.use_count() > 1)
        content = content ? std::make_shared<CContent>(*content) : std::make_shared<CContent>();
    content->Names.Add(name);
    // The infos are now one short of the names.
    content->InfosVersion = 0;
}

namespace {

template<class T>
class CSimpleFeaturesValues final : public ISimpleFeaturesValues<T> {
public:
    int GetSize() const override { return values.Size(); }
    double GetAsDouble(int i) const override { return values[i]; }
    void SetSize(int size) override { values.SetSize(size); }
    T GetValue(int i) const override { return values[i]; }
    void SetValue(int i, T value) override { values[i] = value; }

private:
    Vtl::CArray<T> values;
};

const Vtl::CClassRegistrar<CSimpleFeaturesValues<char>> charRegistrar(u"Velmora.CharSimpleFeaturesValues");
const Vtl::CClassRegistrar<CSimpleFeaturesValues<double>> doubleRegistrar(u"Velmora.DoubleSimpleFeaturesValues");

}

template<class T>
Vtl::CPtr<ISimpleFeaturesValues<T>> CreateSimpleFeaturesValues(int size)
{
    const Vtl::CPtr<ISimpleFeaturesValues<T>> values = new CSimpleFeaturesValues<T>;
    values->SetSize(size);
    return values;
}
// The template's body is seen only here, so these are the two value types that other files can
// link with.
template Vtl::CPtr<ISimpleFeaturesValues<char>> CreateSimpleFeaturesValues(int);
template Vtl::CPtr<ISimpleFeaturesValues<double>> CreateSimpleFeaturesValues(int);

CObjectFeatures::CObjectFeatures(const Vtl::CPtr<IFeaturesValues>& values, const CFeaturesSet& set)
    : values(values), set(set)
{
    Vtl::CheckInternal(values->GetSize() == set.Size());
}

// An empty subset means everything. Otherwise values are copied in the subset's order: from A, B,
// C the subset C, A takes positions 2 and 0. A missing name fails the check rather than passing as
// 0.
CObjectFeatures CObjectFeatures::GetSubset(const CFeaturesSet& subset) const
{
    if (subset.Size() == 0)
        return *this;
    const auto result = CreateSimpleFeaturesValues<double>(subset.Size());
    for (int i = 0; i < subset.Size(); ++i) {
        const int position = set.Find(subset.GetName(i));
        Vtl::CheckInternal(position >= 0);
        result->SetValue(i, values->GetAsDouble(position));
    }
    return {result, subset};
}

void CTempObjectFeatures::AddFeatureValue(const Vtl::CUnicodeString& name, double value)
{
    set.Add(name);
    values.Add(value);
}

CObjectFeatures CTempObjectFeatures::ToObjectFeatures() const
{
    const auto result = CreateSimpleFeaturesValues<double>(values.Size());
    for (int i = 0; i < values.Size(); ++i)
        result->SetValue(i, values[i]);
    return {result, set};
}

}
