#pragma once

#include "Context/DocumentModelContext.h"
#include "Context/SessionArguments.h"
#include "FoundLayout/FoundLayout.h"

namespace Velmora {

// One analysis from start to end: the page models compete for a region, and what the best one has found is completed
// and made into a layout of the host's kind.
class CPageRoad {
public:
    // The regions are in source coordinates. No region: the whole page; the other two may be null as well.
    // The session's arguments are lent. The regions are copied, for the host may change its own in a callback.
    CPageRoad(const CSessionArguments& session, const Vtl::CPtr<const Image::IRegion>& region,
        const Vtl::CPtr<const Image::IRegion>& excludedRegion, const Vtl::CPtr<Corvaine::IProgressCallback>& callback);

    // A new layout. Throws a CAnalysisCancelException when the callback says so.
    Vtl::CPtr<Corvaine::ILayout> Run() const;

private:
    CRegionPtr restrictRegionToPage() const;
    CRegionPtr getSearchRegion(const Image::IRegion& whole) const;

    Vtl::CPtr<CFoundLayout> findLayout(const CRegionPtr& pageRegion) const;
    CDocumentModelContext createContext(const CRegionPtr& pageRegion) const;
    Vtl::CPtr<CFoundLayout> runContest(CDocumentModelContext context) const;

    Vtl::CPtr<Corvaine::ILayout> exportFoundLayout(const CFoundLayout& found) const;
    void addBackgroundBlocks(Corvaine::IContainerBlock& root) const;

    const CSessionArguments& session;
    const Vtl::CPtr<const Image::IRegion> region, excludedRegion;
    const Vtl::CPtr<Corvaine::IProgressCallback> callback;
};

// From all containers in the block: the texts and charts of which nothing is left in the host's region.
void RemoveEmptyBlocks(Corvaine::IBlock& block);

}
