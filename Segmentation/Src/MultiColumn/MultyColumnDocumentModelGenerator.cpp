/*
 * Yields instances one per call, moving forward through equal columns, structure and bounds
 * without ever going back. Prepare must have measured the region first. The counts of columns that
 * the first two ways settle are struck from countsForBounds, so the last way doesn't repeat them.
 * A good instance lets the remaining equal counts be tried but keeps the later ways from starting.
 */
#include "MultiColumn/MultyColumnDocumentModelGenerator.h"

#include "MultiColumn/EqualColumns/EqualColumns.h"
#include "MultiColumn/IntercolumnBounds/ColumnsByBounds.h"
#include "MultiColumn/StructureFinder/ColumnsByStructure.h"
#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

// Both are defined here because the unique_ptr member needs the complete CColumnsByBounds.
CMultyColumnDocumentModelGenerator::CMultyColumnDocumentModelGenerator() = default;
CMultyColumnDocumentModelGenerator::~CMultyColumnDocumentModelGenerator() = default;

bool CMultyColumnDocumentModelGenerator::IsEqualTo(const CDocumentModelGenerator& other) const
{
    const auto* generator = dynamic_cast<const CMultyColumnDocumentModelGenerator*>(&other);
    // A generator without a measured region equals nothing, not even itself.
    return generator != nullptr && region && generator->region && context.IsEqualTo(generator->context) &&
           region->Area->IsEqualTo(*generator->region->Area);
}

void CMultyColumnDocumentModelGenerator::Prepare()
{
    auto measured = MeasureColumnedRegion(context);
    if (!measured) {
        SetExhausted();
        return;
    }
    region.emplace(std::move(*measured));
    countsForBounds = region->Counts;
}

Vtl::CPtr<CDocumentModelInstance> CMultyColumnDocumentModelGenerator::GenerateNextInstance()
{
    constexpr CQuality goodQuality(716);
    Vtl::CPtr<CDocumentModelInstance> instance;
    if (way == TWay::EqualColumns) {
        instance = generateFromEqualColumns();
        if (!instance) {
            way = TWay::Structure;
            // The equal columns have run this past the maximum; the bounds must count from the
            // start again.
            nextCount = MinColumnsCount;
        }
    }
    if (way == TWay::Structure && !isGoodFound) {
        instance = generateByStructure();
        // Structure gets a single try, so the way moves on even if it gave nothing.
        way = TWay::Bounds;
    }
    if (instance) {
        // The flag stays set once a good instance was found, whatever the quality of later ones.
        isGoodFound |= instance->GetQuality() >= goodQuality;
        return instance;
    }
    if (isEnough()) {
        SetExhausted();
        return nullptr;
    }
    return generateByBounds();
}

CQuality CMultyColumnDocumentModelGenerator::CalculateQualityUpperBound() const
{
    // Once the last count has been taken, nothing better can follow. Until then no limit is known,
    // so the best quality is promised.
    return way == TWay::Bounds && nextCount > MaxColumnsCount ? CQuality::WorstQuality : CQuality::BestQuality;
}

Vtl::CPtr<CDocumentModelInstance> CMultyColumnDocumentModelGenerator::generateFromEqualColumns()
{
    while (nextCount <= MaxColumnsCount) {
        const int count = nextCount++;
        if (!region->Counts[count])
            continue;
        CheckCancel();
        auto structure = ReadEqualColumns(*region, count, triedStructures);
        if (!structure)
            continue;
        // The count is struck as soon as its columns could be read, even if no instance can be
        // built from them.
        countsForBounds.reset(count);
        if (const auto instance = BuildInstance(*this, *region, std::move(*structure), CQuality::BestQuality))
            return instance;
    }
    return nullptr;
}

Vtl::CPtr<CDocumentModelInstance> CMultyColumnDocumentModelGenerator::generateByStructure()
{
    const auto instance = GenerateByStructureFinder(*this, *region, triedStructures);
    // With incuts the same number of columns may still be tried by bounds, so the count is struck
    // only when there are none.
    if (instance && instance->GetIncuts().empty())
        countsForBounds.reset(instance->GetColumns().Size());
    return instance;
}

Vtl::CPtr<CDocumentModelInstance> CMultyColumnDocumentModelGenerator::generateByBounds()
{
    // Made once and kept, so that all further counts use the same object.
    if (!columnsByBounds)
        columnsByBounds = std::make_unique<CColumnsByBounds>(*region);
    while (nextCount <= MaxColumnsCount) {
        const int count = nextCount++;
        if (!countsForBounds[count])
            continue;
        CheckCancel();
        if (const auto instance = columnsByBounds->Generate(*this, count))
            return instance;
    }
    return nullptr;
}

// Columns of scripts without spaces between words have no reliable white between them.
bool CMultyColumnDocumentModelGenerator::isEnough() const
{
    const int languageGroup = context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
    return isGoodFound || languageGroup == Glossaro::LG_Thai || languageGroup == Glossaro::LG_Burmese;
}

}
