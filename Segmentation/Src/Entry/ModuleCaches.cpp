/*
 * Creates the caches with the first holder and destroys them with the last. The table gives the
 * order of creation and, in its last column, a separate order of destruction. Holders share one
 * plain counter, so they must not be created or destroyed on two threads at once.
 */
#include "Entry/ModuleCaches.h"

#include "BusinessPages/BusinessLetterObjectsLocator.h"
#include "Charts/ChartsExtractor.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "PageModels/Cjk/CjkDocumentModelGenerator.h"
#include "PageModels/Turned/RtlDocumentModelGenerator.h"
#include "Pictures/LightText.h"
#include "Pictures/Quality/Drawings.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Tables/TableAnalyzer.h"
#include "Tables/TablesExtractor.h"

namespace Velmora {

std::span<const CModuleCache> GetModuleCaches()
{
    // Static, since the returned span only points to the array. A new row needs a rank below the
    // new number of rows, or destroy never reaches it.
    static constexpr CModuleCache caches[] = {
        {CDocumentModelGeneratorCache::CreateModuleCache, CDocumentModelGeneratorCache::DestroyModuleCache, 2},
        {CTableAnalyzer::CreateAnalysesCache, CTableAnalyzer::DestroyAnalysesCache, 0},
        {CCjkDocumentModelGenerator::CreateModuleCache, CCjkDocumentModelGenerator::DestroyModuleCache, 3},
        {CRtlDocumentModelGenerator::CreateModuleCache, CRtlDocumentModelGenerator::DestroyModuleCache, 4},
        {CChartsExtractor::CreateCache, CChartsExtractor::DestroyCache, 6},
        {CTablesExtractor::CreateCache, CTablesExtractor::DestroyCache, 5},
        {CBusinessLetterObjectsLocator::CreateLocatedObjectsCache,
            CBusinessLetterObjectsLocator::DestroyLocatedObjectsCache, 1},
        {CTableHypothesesFinder::CreateCache, CTableHypothesesFinder::DestroyCache, 7},
        {CreateInvertedPicturesCache, DestroyInvertedPicturesCache, 8},
        {CreateGridsCache, DestroyGridsCache, 9},
    };
    return caches;
}

static int holdersCount = 0;

// Destroys the first caches. The ranks of all are 0, 1, 2 and so on, in any order.
static void destroy(std::span<const CModuleCache> caches, std::size_t count) noexcept
{
    // Runs over the ranks of the full table even if only some caches exist: had the third creation
    // failed, the two before it would have ranks 2 and 0, and the second would go first.
    for (int rank = 0; rank < std::ssize(caches); ++rank) {
        for (const CModuleCache& cache : caches.first(count)) {
            try {
                if (cache.DestructionRank == rank)
                    cache.Destroy();
            } catch (Vtl::CException* exception) {
                Vtl::ProcessException(exception);
            }
        }
    }
}

static void create(std::span<const CModuleCache> caches)
{
    std::size_t count = 0;
    try {
        // The count grows only after Create returns, so the cache that failed isn't destroyed.
        for (; count < caches.size(); ++count)
            caches[count].Create();
    } catch (...) {
        destroy(caches, count);
        throw;
    }
}

CModuleCachesHolder::CModuleCachesHolder(std::span<const CModuleCache> caches) : caches(caches)
{
    if (holdersCount == 0)
        create(caches);
    // Counted only after success: if create throws, this holder's destructor doesn't run, and the
    // next holder must find 0 again.
    ++holdersCount;
}

CModuleCachesHolder::~CModuleCachesHolder()
{
    if (--holdersCount == 0)
        destroy(caches, caches.size());
}

}
