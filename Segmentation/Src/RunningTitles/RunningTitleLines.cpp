/*
 * Extracts the lines of text at the place of a supposed running title, in one of three ways.
 * Horizontal titles go straight to the lines extractor. Vertical ones are turned on a derived
 * page, extracted there and converted back, so callers get lines in the coordinates of the
 * original page either way. In a source document the lines of a vertical title are built from the
 * vertical words that the page already has.
 */
#include "RunningTitles/RunningTitleLines.h"

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObjectConverter.h"
#include "Lines/LinesExtractor.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

// Both flags describe the text as it appears on the page passed here, which may be the turned one.
// Words that found no line are handed on, not lost.
CRunningTitleLines extractLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isInverted, bool isRotatedImage)
{
    CExtractedLines extracted = CLinesExtractor(
        region, page, {.IsInverted = isInverted, .IsRotatedImage = isRotatedImage, .SkipDropCaps = true})
                                    .Extract();
    return {std::move(extracted.Lines), std::move(extracted.LeftoverFragments)};
}

// Turns the place so that its text runs from left to right, dark on light, and carries the lines back.
CRunningTitleLines extractTurnedLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isInverted, bool isRotatedImage)
{
    const CRegionPtr place = GetRegionInSource(region, page);
    // There is nothing to turn, so no page is derived.
    if (place->IsEmpty())
        return {};
    // The derived page takes the place in source coordinates, so it must be created before the
    // place is converted to its own. The clipping then keeps the place within the turned page.
    const CPagePtr turned =
        page.Derive(*place, Corvaine::RT_CounterClockwise, /*isMirrored*/ false, /*isDeskewed*/ false, isInverted);
    turned->ConvertToPage(*place);
    place->IntersectWithRect(turned->GetContent()->GetPageRect());

    // The derived page has already undone the inversion; passing the flag again would apply it
    // twice. It returns with the conversion below, so that lines and words carry the inversion
    // they have on the original page.
    CRunningTitleLines found = extractLines(*place, *turned, /*isInverted*/ false, isRotatedImage);
    const CLineDocumentModelObjectConverter converter(page, *turned);
    for (auto& line : found.Lines)
        line = converter.ConvertLine(*line, isInverted);
    for (auto& word : found.LeftoverFragments)
        word = converter.CreateWordFragment(*word, isInverted);
    return found;
}

// A source document knows its vertical words itself.
CLineObjects buildLinesOfVerticalWords(const CDocumentModelContext& context, const CRunningTitleHypothesis& hypothesis)
{
    const CPagePtr& page = context.PageObjects;
    CWords words = CollectObjectsInRect(*page->GetContent()->VertWordFragments, hypothesis.GetRect());
    // Light and dark words at the same place mustn't be joined into one line.
    std::erase_if(words, [&](const CWordFragment* word) { return word->IsInverted != hypothesis.IsInverted; });

    const auto fragments = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
    CLineObjects lines;
    for (const auto& fragment : *fragments) {
        // Both are filled by the call below and give the line its vertical range.
        int start = 0, end = 0;
        fragment->CalculateKernelByLetters(context.IsCjkText(), /*isSourceText*/ false, start, end);
        const auto line = CLineDocumentModelObject::Create(page);
        line->SetInverted(fragment->IsInverted);
        line->SetVertical(fragment->IsVertical);
        line->SetVertRange(start, end);
        for (const auto& word : fragment->GetWordFragments())
            line->AddFragment(word);
        // Comes last, when the direction, the range and all words are set.
        line->Calculate();
        lines.Add(line);
    }
    return lines;
}

}

CRunningTitleLines ExtractRunningTitleLines(
    const CDocumentModelContext& context, const CRunningTitleHypothesis& hypothesis)
{
    // These lines come straight from the page's words, so no leftover fragments are reported.
    if (hypothesis.IsVertical && context.IsSourceText())
        return {buildLinesOfVerticalWords(context, hypothesis), {}};

    const CRegionPtr region = GetIntersection(*context.GetRegion(), hypothesis.GetRect());
    // Turning the place by a quarter swaps the two cases. A vertical title on an upright image, or
    // a horizontal one on a rotated image, gives true; a vertical title on a rotated image gives
    // false.
    const bool isRotatedImage = context.Has(AF_RotatedImage) != hypothesis.IsVertical;
    // Both functions must keep the same parameters and result, since one of them is chosen here
    // and called with the same arguments.
    return (hypothesis.IsVertical ? extractTurnedLines : extractLines)(
        *region, *context.PageObjects, hypothesis.IsInverted, isRotatedImage);
}

}
