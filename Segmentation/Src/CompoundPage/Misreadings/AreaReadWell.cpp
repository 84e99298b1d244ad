/*
 * Decides in stages whether an area's reading can stand. A missing, poor or text-only instance is
 * refused first, then one that loses a table or chart; after that, a column or a key-value page is
 * searched for the signs of its own kind. Readings of other kinds that get so far are accepted.
 */
#include "CompoundPage/Misreadings/AreaReadWell.h"

#include "CompoundPage/Misreadings/MisreadColumns.h"
#include "CompoundPage/Misreadings/MisreadKeyValuePages.h"
#include "CompoundPage/Misreadings/MisreadTables.h"
#include "PageModels/TextOnly/TextOnlyDocumentModelInstance.h"

namespace Velmora {

namespace {

constexpr CQuality minQuality(512);
constexpr CQuality minKeyValueQuality(614);

struct CSign {
    bool (*IsPresent)(const CAreaReading& reading);
    CQuality SureQuality = CQuality(CQuality::BestQuality.Value() + 1); // from here on the sign doesn't count
};

bool hasSign(const CAreaReading& reading, std::span<const CSign> signs)
{
    // The quality is compared first, so a sign that no longer counts isn't even looked for. At
    // quality 650 the text incuts are skipped, while the joined text flows are still checked.
    return std::ranges::any_of(signs,
        [&](const CSign& sign) { return reading.Instance.GetQuality() < sign.SureQuality && sign.IsPresent(reading); });
}

constexpr CSign columnSigns[] = {
    {HasSeveralTextIncuts, CQuality(614)}, {JoinsTextFlows, CQuality(716)}, {HasMisreadTable}, {HasWeakChart},
    {HasDividedTextBlock}, {HasFrameLikeScreenshot}, {HasMeaninglessPicture}, // the most costly one
};

constexpr CSign keyValueSigns[] = {
    {HasEmptyFirstKey},
    {HasUnalignedKeys},
    {HasDividedKeys},
    {HasGapInParagraph},
};

}

bool IsAreaReadWell(const CDocumentModelContext& context, const CPageArea& area)
{
    if (!area.Instance || area.Instance->GetQuality() < minQuality ||
        dynamic_cast<const CTextOnlyDocumentModelInstance*>(&*area.Instance) != nullptr)
        return false;
    // Needs the null test above, as the constructor dereferences the instance.
    const CAreaReading reading(context, area);
    if (LosesTableOrChart(reading))
        return false;
    if (reading.Column != nullptr)
        return !hasSign(reading, columnSigns);
    if (reading.KeyValuePage != nullptr)
        return area.Instance->GetQuality() >= minKeyValueQuality && !hasSign(reading, keyValueSigns);
    return true;
}

}
