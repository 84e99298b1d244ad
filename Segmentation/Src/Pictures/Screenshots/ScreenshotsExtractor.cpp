// Frames are found from separators and from what is drawn on the page. A frame becomes a screenshot if it has a title
// bar, and if what is in it doesn't read like text of the page. Pictures of a source document are matched to frames
// instead; the other frames of such a page are tried only where a picture reaches out of the region.

#include "Pictures/Screenshots/ScreenshotsExtractor.h"

#include "Pictures/Callouts/CalloutsFinder.h"
#include "Pictures/PictureTextFetcher.h"
#include "Pictures/Screenshots/ScreenshotButtons.h"
#include "Pictures/Screenshots/ScreenshotCandidates.h"
#include "Pictures/Screenshots/ScreenshotFrames.h"
#include "Pictures/Screenshots/ScreenshotRivals.h"
#include "Pictures/Screenshots/SourceScreenshots.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Rivals.h"

namespace Velmora {

// Rivals are settled before the buttons are searched, so buttons have no say in which of two
// overlapping screenshots stays. The steps after that each recalculate the quality, which is why
// the minimum is applied twice.
CScreenshotObjects CScreenshotsExtractor::Extract(CQuality minQuality) const
{
    const auto eraseBad = [&](CScreenshotObjects& screenshots) {
        std::erase_if(screenshots, [&](const auto& screenshot) { return screenshot->GetQuality() < minQuality; });
    };
    CScreenshotFrames frames = FindScreenshotFrames(search);
    CScreenshotObjects screenshots = collectCandidates(frames);
    SettleScreenshotRivals(search, screenshots);
    findButtons(screenshots);
    // What is dropped here can't be raised again by its callouts or texts; in return, neither is
    // searched for on its account.
    eraseBad(screenshots);
    attachCallouts(screenshots, frames);
    fetchTexts(screenshots);
    // Callouts and texts have changed the quality since the first pass, so a screenshot that
    // passed then may fall below the minimum now.
    eraseBad(screenshots);
    return screenshots;
}

// The choice is made by area among the raw candidates, so rivals aren't settled and no quality is
// compared. Buttons, callouts and texts are then sought for the chosen one alone.
Vtl::CPtr<CScreenshotDocumentModelObject> CScreenshotsExtractor::ExtractLargest() const
{
    CScreenshotFrames frames = FindScreenshotFrames(search);
    const CScreenshotObjects candidates = collectCandidates(frames);
    // The greatest element of an empty range is its end, which mustn't be dereferenced below.
    if (candidates.empty())
        return nullptr;
    // An array of one, so that the steps written for many screenshots serve here too. Of several
    // with the same area, the first is taken.
    const CScreenshotObjects largest{*std::ranges::max_element(
        candidates, {}, [](const auto& screenshot) { return GetArea(screenshot->GetRect()); })};
    findButtons(largest);
    attachCallouts(largest, frames);
    fetchTexts(largest);
    return largest[0];
}

// The frames are changed on the way: those built for source pictures are added, and some may be
// erased. The callers pass the same frames on to attachCallouts, which therefore sees the changed
// set.
CScreenshotObjects CScreenshotsExtractor::collectCandidates(CScreenshotFrames& frames) const
{
    CScreenshotObjects screenshots;
    if (search.Page->HasSourceObjects()) {
        CSourceScreenshots found = FindSourceScreenshots(search, frames.Closed);
        screenshots = std::move(found.Screenshots);
        if (!found.HasCutPicture)
            return screenshots;
        eraseFramesWithoutPicture(screenshots, frames.Closed);
    }
    constexpr int maxFrames = 1000; // more are a pattern, and each would take its time
    // Screenshots already made from source pictures are still returned here. With 1000 closed
    // frames all are tried; with 1001 none is, and the partial ones are skipped as well.
    if (search.Page->IsSourceImagePhoto() || frames.Closed.Size() > maxFrames)
        return screenshots;

    for (const CSeparatorsBox& frame : frames.Closed)
        if (const auto screenshot = CreateScreenshotFromFrame(search, frame))
            screenshots.Add(screenshot);
    for (const CSeparatorsBox& frame : frames.Partial) {
        if (const auto screenshot = CreateScreenshotFromFrame(search, frame)) {
            screenshot->SetFrameQuality(CQuality::BestQuality); // its button has spoken for it
            // The quality has to be worked out anew, as the frame's part in it has just been
            // replaced.
            screenshot->CalculateQuality();
            screenshots.Add(screenshot);
        }
    }
    return screenshots;
}

// Leaves the frames that some object of the page fills, and that are no screenshot yet.
void CScreenshotsExtractor::eraseFramesWithoutPicture(const CScreenshotObjects& found, CSeparatorsBoxes& frames) const
{
    // With a text height of 20 the margin is 6 pixels plus one point, and the shift below is 10
    // pixels plus three points.
    const int maxMargin = search.TextHeight / 4 + 1 + search.ToPixels(1);
    const int maxShift = search.TextHeight / 2 + search.ToPixels(3);
    std::erase_if(frames, [&](const CSeparatorsBox& frame) {
        const CSRect& rect = frame.Rect;
        Vtl::CArray<const CWordFragment*> objects;
        search.Content.WordFragments->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, objects);
        // The object must cover the frame, not lie in it: its rectangle, grown by the margin, has
        // to contain the whole frame. Looking only at objects under the centre of the frame keeps
        // the test short.
        const auto isFilledBy = [&](const CWordFragment* object) {
            return Contains(Inflated(object->GetRect(), maxMargin, maxMargin), rect);
        };
        const auto isSameAs = [&](const auto& screenshot) {
            return AreRectsClose(screenshot->GetContentRect(), rect, maxShift);
        };
        return std::ranges::none_of(objects, isFilledBy) || std::ranges::any_of(found, isSameAs);
    });
}

void CScreenshotsExtractor::findButtons(const CScreenshotObjects& screenshots) const
{
    for (const auto& screenshot : screenshots) {
        screenshot->SetButtons(FindButtons(search, *screenshot));
        screenshot->CalculateQuality();
    }
}

void CScreenshotsExtractor::attachCallouts(const CScreenshotObjects& screenshots, const CScreenshotFrames& frames) const
{
    // Leaving here spares GetLines, which builds all text lines of the region when it is first
    // called.
    if (screenshots.empty())
        return;
    const CCalloutsFinder finder(*search.Page, search.Region, search.GetLines(), search.TextHeight, frames.Closed);
    for (const CCallout& callout : finder.Find(screenshots)) {
        for (const auto& text : callout.Texts)
            callout.Screenshot->AddInnerObject(CUnconstrainedText::BuildFromRegion(*text, false, search.Page));
        callout.Screenshot->CalculateQuality();
    }
}

void CScreenshotsExtractor::fetchTexts(const CScreenshotObjects& screenshots) const
{
    if (!shouldFetchText)
        return;
    for (const auto& screenshot : screenshots) {
        // Only the part of the window that lies in the searched region is read, so text beyond the
        // region's border stays out.
        const CRegionPtr region = GetIntersection(search.Region, screenshot->GetContentRect());
        for (const auto& text : CPictureTextFetcher(*region, search.Page).Fetch(search.GetLines(), true))
            screenshot->AddAdditionalTextBlock(text);
        screenshot->CalculateQuality();
    }
}

}
