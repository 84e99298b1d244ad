#include "MultiColumn/StructureFinder/HorzRules.h"

#include "MultiColumn/StructureFinder/TextPieces.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CQuality minRuleQuality(204);

class CHorzRulesSorter {
public:
    CHorzRulesSorter(const Image::IRegion& freeRegion, const CColumnsArea& area)
        : rect(GetRegionRect(freeRegion)),
          area(area),
          isSpecialText(Glossaro::IsSpecialLanguageGroup(area.Page->GetLanguageInfo()->GetLanguageGroup()))
    {
    }

    // The rule underlines a word or strikes it through.
    bool IsOfWord(const CSRect& rule) const
    {
        const int maxOverhang = 2 * area.WordHeight;
        return std::ranges::any_of(CollectObjectsInRect(area.Words, rule), [&](const CDivisionWord* word) {
            const CSRect& place = word->GetRect();
            return place.left - rule.left < maxOverhang && rule.right - place.right < maxOverhang &&
                   Intersects(*word, rule);
        });
    }

    bool IsCrossed(const CSRect& rule) const
    {
        return std::ranges::any_of(CollectSeparatorVariantsInRect(area.GetContent(), rule, true, SK_Visible | SK_White),
            [&](CSeparatorVariant separator) {
                const CSRect& other = separator.GetRect();
                return Contains(GetColumns(rule), GetColumns(other)) && Contains(GetRows(other), GetRows(rule));
            });
    }

    bool IsAtFreeEnd(const CSRect& rule) const
    {
        const int maxDistance = 6 * area.WordHeight;
        return (rule.top - rect.top < maxDistance && !hasText({rule.left, rect.top, rule.right, rule.top})) ||
               (rect.bottom - rule.bottom < maxDistance && !hasText({rule.left, rule.bottom, rule.right, rect.bottom}));
    }

private:
    bool hasText(const CSRect& strip) const
    {
        const CQuality minQuality(isSpecialText ? 512 : 234), minSureQuality(isSpecialText ? 819 : 700);
        return std::ranges::any_of(
            CollectObjectsInRect(*area.GetContent().WordFragments, strip), [&](const CWordFragment* word) {
                const int width = word->GetRect().Width(), height = word->GetRect().Height();
                return Contains(strip, word->GetRect()) && word->TextQuality >= minQuality &&
                       (word->TextQuality >= minSureQuality || height > 5 * width ||
                           (height > 3 * width && 4 * word->GetKernelHeight() >= 3 * area.WordHeight));
            });
    }

    const CSRect rect; // around the free region
    const CColumnsArea& area;
    const bool isSpecialText;
};

}

void SortHorzRules(const Image::IRegion& freeRegion, CColumnsArea& area)
{
    const CHorzRulesSorter sorter(freeRegion, area);
    Vtl::CArray<Vtl::CPtr<CDivisionWord>> words;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(area.GetContent(), GetRegionRect(freeRegion), false, SK_Visible)) {
        const CSRect& rect = rule.GetRect();
        if (rule.GetQuality() < minRuleQuality || !freeRegion.IntersectsRect(rect) || sorter.IsOfWord(rect) ||
            sorter.IsCrossed(rect))
            continue;
        if (sorter.IsAtFreeEnd(rect))
            area.FreeRules.Add(rule);
        else
            words.Add(CreateDivisionWord(CShapedObject(rect), freeRegion, DWK_Separator));
    }
    for (const auto& word : words)
        area.Words.Add(word);
}

}
