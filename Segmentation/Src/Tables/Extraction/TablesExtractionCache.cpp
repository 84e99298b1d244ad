/*
 * Answers a search for tables from an earlier one whose region covers the new region. Find accepts
 * such a search only if none of its tables crosses the edge of the new region, and then returns
 * those inside. Add also notes when a search found many tables, which lets covers ignore the text
 * column option from then on.
 */
#include "Tables/Extraction/TablesExtractionCache.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

void CTablesExtractionCache::Create()
{
    searches.Create();
    hasManyTables = false;
}

std::optional<CTableRecords> CTablesExtractionCache::Find(const CTablesExtractionKey& key) const
{
    const Image::IRegion& region = *key.Region;
    const CSRect rect = GetRegionRect(region);
    const auto isInside = [&](const CTableRecord& table) { return region.ContainsRect(table.GetRect()); };
    const auto isCut = [&](const CTableRecord& table) {
        return region.IntersectsRect(table.GetRect()) && !isInside(table);
    };
    const CSearch* const search = searches.Find(
        [&](const CSearch& known) { return covers(known, key, rect) && std::ranges::none_of(known.Tables, isCut); });
    if (search == nullptr)
        return {};
    // An empty list is an answer too: the place was searched and holds no table.
    CTableRecords tables = search->Tables;
    std::erase_if(tables, std::not_fn(isInside));
    return tables;
}

bool CTablesExtractionCache::covers(const CSearch& search, const CTablesExtractionKey& key, const CSRect& rect) const
{
    const CTablesExtractionKey& known = search.Key;
    // A text column from 100 to 500 is served by a search from 99 to 501, but not by one from 98.
    return known.Page == key.Page && known.IsSeparatorsOnly == key.IsSeparatorsOnly &&
           (known.IsInTextColumn == key.IsInTextColumn || hasManyTables) && Contains(search.Rect, rect) &&
           // In a text column the room on both sides matters.
           (!key.IsInTextColumn || (search.Rect.left >= rect.left - 1 && search.Rect.right <= rect.right + 1)) &&
           known.Region->Contains(*key.Region);
}

void CTablesExtractionCache::Add(const CTablesExtractionKey& key, const CTableRecords& tables)
{
    constexpr int many = 32;
    // 33 tables set the flag, 32 don't, and it stays set until Create.
    hasManyTables |= tables.Size() > many;
    searches.Add({key, GetRegionRect(*key.Region), tables});
}

}
