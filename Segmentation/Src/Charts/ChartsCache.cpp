/*
 * Answers a search for charts from an earlier one on the same page and for the same kinds, where
 * its region equals the asked one or contains it without cutting a hypothesis.
 */
#include "Charts/ChartsCache.h"

namespace Velmora {

std::optional<CCharts> CChartsCache::Find(const CChartsKey& key) const
{
    const Image::IRegion& region = *key.Region;
    const auto isCut = [&](const CSRect& rect) { return region.IntersectsRect(rect) && !region.ContainsRect(rect); };
    const CSearch* const search = searches.Find([&](const CSearch& known) {
        return known.Key.Page == key.Page && known.Key.Types == key.Types &&
               (known.Key.Region->IsEqualTo(region) ||
                   (known.Key.Region->Contains(region) && std::ranges::none_of(known.Found.HypothesisRects, isCut)));
    });
    if (search == nullptr)
        return {};
    // Charts are dropped from a copy, so the remembered search stays whole.
    CCharts charts = search->Found.Charts;
    // In a region with gaps a chart may lie across one.
    std::erase_if(charts, [&](const auto& chart) { return !region.IntersectsRect(chart->GetRect()); });
    return charts;
}

}
