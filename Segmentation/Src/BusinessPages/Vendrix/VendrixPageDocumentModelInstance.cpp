/*
 * Joins the readings of the parts of a page and its ruled tables into one instance. Objects,
 * layout and covered region are gathered from the parts first and then from the tables. Text
 * height and line gap are medians weighted by area, so a small margin hardly shifts them.
 */
#include "BusinessPages/Vendrix/VendrixPageDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CVendrixPageDocumentModelInstance::CVendrixPageDocumentModelInstance(
    const CDocumentModelGenerator& generator, CQuality quality, CDocumentModelInstances parts, CTables tables)
    : CDocumentModelInstance(generator, quality), parts(std::move(parts)), tables(std::move(tables))
{
}

void CVendrixPageDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const auto& part : parts)
        part->CollectObjects(objects);
    objects.insert(objects.end(), tables.begin(), tables.end());
}

void CVendrixPageDocumentModelInstance::CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    // These are plain pointers; parts keeps the instances alive, so they hold only as long as this
    // one.
    instances.insert(instances.end(), parts.begin(), parts.end());
}

// The values of the parts, which count by their areas; -1 is none.
class CMedianByArea {
public:
    void Add(int value, long long area)
    {
        if (value != -1)
            values.Add({value, static_cast<int>(area)});
    }
    // With 30 on an area of 5000, 20 on 2000 and 40 on 1000, the result is 30. When nothing was
    // added there is no median to take, and -1 passes on that the value is unknown.
    int Get() const { return values.empty() ? -1 : GetWeightedMedian(values); }

private:
    Vtl::CArray<CWeightedValue> values;
};

int CVendrixPageDocumentModelInstance::GetMeanLineHeight() const
{
    CMedianByArea median;
    for (const auto& part : parts)
        median.Add(part->GetMeanLineHeight(), part->GetRegion()->GetArea());
    for (const auto& table : tables)
        median.Add(table->GetTable().Structure->GetTextHeight(), GetArea(table->GetTable().GetRect()));
    return median.Get();
}

int CVendrixPageDocumentModelInstance::GetMeanLineGap() const
{
    CMedianByArea median;
    // Tables have no say here, so a page whose parts have no gap gives -1 even if its tables hold
    // text.
    for (const auto& part : parts)
        median.Add(part->GetMeanLineGap(), part->GetRegion()->GetArea());
    return median.Get();
}

Vtl::CPtr<CFoundLayout> CVendrixPageDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    // The blocks of each part are flattened into this layout.
    for (const auto& part : parts)
        creator.AddFoundLayout(*part->GetFoundLayout(), FLM_Flatten);
    for (const auto& table : tables)
        creator.AddObject(*table, *GetRegion());
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CVendrixPageDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = CreateEmptyRegion();
    for (const auto& part : parts)
        covered->UniteWith(*part->GetCoveredRegion());
    for (const auto& table : tables)
        covered->UniteWithRect(table->GetRect());
    return covered;
}

}
