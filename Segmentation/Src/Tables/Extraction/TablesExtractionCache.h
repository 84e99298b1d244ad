#pragma once

#include "Tables/TableDocumentModelObject.h"
#include "Toolset/Src/AnalysisCache.h"

#include <optional>

namespace Velmora {

// What is asked in one search for tables. (Other options hardly change what is found.)
struct CTablesExtractionKey {
    Vtl::CPtr<const Image::IRegion> Region;
    CPagePtr Page;
    bool IsInTextColumn = false, IsSeparatorsOnly = false;
};

// Remembers the tables of regions while analyses run, for many models ask for those of the same places.
class CTablesExtractionCache {
public:
    void Create();
    void Destroy() { searches.Destroy(); }

    // What was found in the same region, or what of it lies in this part of another one. None: it wasn't searched, or a
    // table lies across the edge.
    std::optional<CTableRecords> Find(const CTablesExtractionKey& key) const;
    void Add(const CTablesExtractionKey& key, const CTableRecords& tables);
    // On a page with many tables a search is so long that the answers for both selection variants serve each other.
    void SetManyTables() { hasManyTables = true; }

private:
    struct CSearch {
        CTablesExtractionKey Key;
        CSRect Rect; // of the region
        CTableRecords Tables;
    };

    bool covers(const CSearch& search, const CTablesExtractionKey& key, const CSRect& rect) const;

    CAnalysisCache<CSearch> searches;
    bool hasManyTables = false;
};

}
