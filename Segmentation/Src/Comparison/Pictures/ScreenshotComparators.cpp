/*
 * Judges readings by the screenshots that one of them has found. PenalizeFindsInScreenshots trusts
 * the windows of the other reading and looks for what the judged one has placed inside them.
 * PenalizeFalseScreenshots goes the opposite way: it takes the judged reading's own windows, keeps
 * the doubtful ones and asks whether the other one has read text there. Both measure the contrast
 * between the window and the page against the same minimum, which depends on the kind of source
 * image.
 */
#include "Comparison/Pictures/ScreenshotComparators.h"

#include "Comparison/ColumnsReading.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CScreenshots = Vtl::CArray<const CScreenshotDocumentModelObject*>;

// Those that stand in columns of text on this very page, not on one that was turned or deskewed.
CScreenshots collectScreenshots(const CDocumentModelInstance& instance)
{
    CScreenshots screenshots;
    for (const auto* column : CollectColumns(instance, {DMK_ShadowModel, DMK_RunningTitlesModel}))
        screenshots.AppendArray(CollectObjects<CScreenshotDocumentModelObject>(*column));
    return screenshots;
}

// How much darker the ground of a window has to be than that of the page, or lighter.
int getMinContrast(const Corvaine::IPageObjects& page)
{
    return page.IsSourceImageSynthetic() ? 8 : 10;
}

int getContrast(const CScreenshotDocumentModelObject& screenshot)
{
    return std::abs(screenshot.GetGroundDarkness() - screenshot.GetPageDarkness());
}

// Whether a column has something else within the window.
bool hasObjectsInside(const CColumnsReading& reading, const CSRect& window)
{
    const auto isInside = [&](const CDocumentModelObject* object) {
        // An object with exactly the window's rectangle is the window itself, read as something
        // else, and not a find inside it.
        return object->GetType() != DMOT_Screenshot && object->GetRect() != window &&
               Contains(window, object->GetRect());
    };
    return std::ranges::any_of(
        reading.Columns, [&](const auto* column) { return std::ranges::any_of(column->GetObjects(), isInside); });
}

bool isConvincing(const CScreenshotDocumentModelObject& screenshot, int minContrast)
{
    constexpr CQuality sureQuality(768);
    // Buttons or a high quality are alternatives, and so are an approved header and an X picture;
    // a header of some height and enough contrast are required in any case.
    return (screenshot.GetButtonsCount() > 0 || screenshot.GetQuality() >= sureQuality) &&
           screenshot.GetHeaderHeight() > 0 &&
           (screenshot.HasApprovedHeader() || screenshot.GetXPicture() != nullptr) &&
           getContrast(screenshot) >= minContrast;
}

// Whether a part of the window is something else than a picture. The first block around the whole window explains all.
bool isPartlyNoPicture(const CFoundBlocks& blocks, const CSRect& window)
{
    // The order of the blocks matters. If text that overlaps only an edge of the window comes
    // before a block around the whole of it, the answer is yes; if it comes after, no. Pictures
    // that cover just a part of the window are passed over.
    const auto found = std::ranges::find_if(blocks, [&](const CFoundBlock* block) {
        return Contains(block->GetRect(), window) ||
               (block->GetType() != FBT_Picture && Intersects(block->GetRect(), window));
    });
    return found != blocks.end() && !Contains((*found)->GetRect(), window);
}

// Framed, but with nothing else of a window.
bool isDoubtful(const CScreenshotDocumentModelObject& screenshot, int minContrast)
{
    constexpr CQuality minFrameQuality(512), maxQuality(614);
    // Here the contrast has to be less than half the minimum: at most 4 where 10 is required, and
    // at most 3 where 8 is.
    return screenshot.GetFrameQuality() >= minFrameQuality && screenshot.GetQuality() <= maxQuality &&
           screenshot.GetButtonsCount() == 0 && screenshot.GetInnerObjects().empty() &&
           2 * getContrast(screenshot) < minContrast;
}

// Whether there is text in the place, and nothing that is drawn.
bool isReadAsText(const CFoundBlocks& blocks, const CSRect& place)
{
    const auto isThere = [&](std::same_as<TFoundBlockType> auto... types) {
        return std::ranges::any_of(blocks, [&](const CFoundBlock* block) {
            return ((block->GetType() == types) || ...) && Intersects(block->GetRect(), place);
        });
    };
    // A single picture or chart that touches the place overrules the text, however much of it
    // there is.
    return isThere(FBT_Text) && !isThere(FBT_Picture, FBT_Chart);
}

}

int PenalizeFindsInScreenshots(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 30;
    const CScreenshots screenshots = collectScreenshots(other);
    if (screenshots.empty())
        return 0;
    const CColumnsReading reading = GetColumnsReading(judged);
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    const int minContrast = getMinContrast(*context.PageObjects);
    int penalty = 0;
    for (const auto* screenshot : screenshots) {
        const CSRect& window = screenshot->GetRect();
        // An object inside the window counts even if the screenshot is weak, whereas blocks that
        // only overlap it count just against a convincing one. Either way the penalty grows with
        // the screenshot's quality, and those of several windows add up.
        if (hasObjectsInside(reading, window) ||
            (isConvincing(*screenshot, minContrast) && isPartlyNoPicture(blocks, window)))
            penalty += InterpolateByQuality(0, maxPenalty, screenshot->GetQuality());
    }
    return penalty;
}

int PenalizeFalseScreenshots(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 100, minLines = 5, maxLines = 200;
    const CDocumentModelObjects screenshots = CollectInstanceObjectsOfType(judged, DMOT_Screenshot);
    // The sizes below are measured in lines of text, so without a line height common to both
    // readings there is no scale and no penalty.
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (screenshots.empty() || lineHeight == -1)
        return 0;
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    const int minContrast = getMinContrast(*context.PageObjects);
    int size = 0;
    for (const CDocumentModelObject* object : screenshots) {
        // The cast to a reference throws on a mismatch, so objects of type DMOT_Screenshot must be
        // of this class.
        const auto& screenshot = dynamic_cast<const CScreenshotDocumentModelObject&>(*object);
        const CSRect rect = screenshot.GetCalculatedRect();
        if (isDoubtful(screenshot, minContrast) && isReadAsText(blocks, screenshot.GetContentRect()))
            size += std::max(rect.Width(), rect.Height());
    }
    return InterpolateByQuality(
        0, maxPenalty, CalculateAscendingQuality(size, minLines * lineHeight, maxLines * lineHeight));
}

}
