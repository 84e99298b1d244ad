#include "Comparison/Scoring/LostTextScale.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static int weigh(const CWordFragment& word)
{
    constexpr int doubtfulQuality = 512, sureQuality = 819;
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    return InterpolateByQuality(0, std::max(width, height) / std::min(width, height),
        CalculateAscendingQuality(word.TextQuality.Value(), doubtfulQuality, sureQuality));
}

CLostTextScale::CLostTextScale(const CDocumentModelContext& context) : region(context.GetRegion())
{
    const CPageContent& page = *context.PageObjects->GetContent();
    addWords(*page.WordFragments, context.GetRect());
    if (context.IsCjkText())
        addWords(*page.VertWordFragments, context.GetRect());
}

int CLostTextScale::WeighOutside(const Image::IRegion& covered) const
{
    const CRegionPtr uncovered = region->Clone();
    uncovered->Subtract(covered);
    int sum = 0;
    for (const auto& [word, weight] : words) {
        if (RegionIntersects(*uncovered, *word))
            sum += weight;
    }
    return sum;
}

void CLostTextScale::addWords(const CWordFragments& fragments, const CSRect& rect)
{
    for (const CWordFragment* word : CollectObjectsInRect(fragments, rect)) {
        if (const int weight = weigh(*word); weight > 0)
            words.Add({word, weight});
    }
}

}
