/*
 * Turns a frame into a calculated screenshot, or into null. First a title bar is sought, for which
 * the frame may grow upwards; then CreateScreenshot weighs header, body height and inner text, and
 * fills the object only if they convince. Callers that already have a header, or a source picture,
 * can start at this second step.
 */
#include "Pictures/Screenshots/ScreenshotCandidates.h"

#include "Pictures/Screenshots/ScreenshotFrames.h"
#include "Pictures/Screenshots/ScreenshotInside.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

Vtl::CPtr<CScreenshotDocumentModelObject> CreateScreenshotFromFrame(
    const CScreenshotsSearch& search, const CSeparatorsBox& frame)
{
    CSRect rect = frame.Rect;
    std::optional<CHeaderCandidate> header = FindDarkHeader(search, rect);
    int bodyHeight = -1;
    // Looked for only when the frame has no dark header inside. The zone must fit the frame's
    // width, and the grown rectangle must stay in the searched region.
    if (const CInvertedZone* const zone = header ? nullptr : FindZoneAbove(search, rect)) {
        const CSRect extended(rect.left, zone->GetRect().top, rect.right, rect.bottom);
        if (search.Region.ContainsRect(extended) && Contains(extended, zone->GetRect())) {
            // The frame held no title bar, so all of it is body.
            bodyHeight = rect.Height();
            rect = extended;
            header = MakeHeaderOfZone(search, *zone, rect);
        }
    }
    if (!header)
        header = FindHeaderByLines(search, rect);
    if (!header)
        return nullptr;
    if (bodyHeight < 0)
        bodyHeight = rect.bottom - header->Rect.bottom;

    if (!header->IsStrip)
        header->Quality = RateHeaderHeight(search, header->Rect.Height()) * header->Quality;
    // Comes after the height was rated, so that good text can make up for an unusual height.
    header->Quality = header->Quality | RateHeaderText(search, header->Rect);
    return CreateScreenshot(search, frame, rect, *header, bodyHeight);
}

Vtl::CPtr<CScreenshotDocumentModelObject> CreateScreenshot(const CScreenshotsSearch& search,
    const CSeparatorsBox& frame, const CSRect& rect, const CHeaderCandidate& header, int bodyHeight,
    const CSourcePicture& picture)
{
    const int headerHeight = header.Rect.Height();
    // The body should be higher than its header: for a header of 30 and a TallHeight of 40 the
    // ramp runs from 30 to 46.
    const CQuality headerQuality = CalculateAscendingQuality(bodyHeight, std::min(search.TallHeight, headerHeight),
                                       std::max(3 * headerHeight / 2 + 1, search.TallHeight)) *
                                   header.Quality;
    const CInnerText text = AnalyseInnerText(search, rect, frame, header.Rect.bottom, picture.Fragment != nullptr);
    if (text.Quality * headerQuality <= 256)
        return nullptr;

    const auto screenshot = CScreenshotDocumentModelObject::CreateScreenshotObject(rect, search.Page);
    screenshot->SetFrameQuality(CalculateFrameQuality(frame));
    if (picture.Fragment != nullptr)
        screenshot->SetXPicture(*picture.Fragment, *picture.Info, picture.Rect);
    // The header's quality is stored as StripQuality even if it is no strip; the signs become its
    // approval.
    screenshot->SetHeader({header.Rect, header.IsStrip, headerQuality, RateHeaderSigns(search, header)});
    screenshot->SetInnerText(text.Height, text.Quality);
    screenshot->SetDarkness(MeasureGroundDarkness(search, rect, header.Rect.bottom), search.Page->GetPageDarkness());
    // Must follow the setters, as most getters fail until then.
    screenshot->CalculateQuality();
    return screenshot;
}

}
