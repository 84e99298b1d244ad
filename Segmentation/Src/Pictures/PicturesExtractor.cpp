/*
 * Turns rectangles guessed on the page into rated picture objects. The steps read one search built
 * from the area and the page, and work on records of rectangle, frame, source pictures and
 * quality. Rectangles grow first, are then fitted to frame and content, and only then rated. Texts
 * are found on demand, by a finder that shares ownership of the search.
 */
#include "Pictures/PicturesExtractor.h"

#include "Pictures/Extraction/AreaFitting.h"
#include "Pictures/Extraction/AreaGrowth.h"
#include "Pictures/Extraction/AreaQuality.h"
#include "Pictures/Extraction/CandidateAreas.h"
#include "Pictures/Extraction/ContentRect.h"
#include "Pictures/Extraction/InnerText.h"

namespace Velmora {

namespace {

// Each pass grows all areas and then merges neighbours, and a merged area may grow again in the
// next. The passes end when one changes no rectangle, so GrowByObjects must give back its argument
// once there is nothing to add. Drawings are added once, after that.
void growAreas(CPictureAreas& areas, const CAreaGrowth& growth)
{
    const auto growEach = [&](const auto& grow) {
        bool hasGrown = false;
        for (CPictureArea& area : areas) {
            const CSRect grown = grow(area.Rect);
            hasGrown = hasGrown || grown != area.Rect;
            area.Rect = grown;
        }
        if (hasGrown)
            MergeAreasSideBySide(areas);
        return hasGrown;
    };
    while (growEach([&](const CSRect& rect) { return growth.GrowByObjects(rect); })) {
    }
    growEach([&](const CSRect& rect) { return growth.GrowByDrawings(rect); });
}

// The source pictures that fill the area and aren't much larger.
CWords collectFillingPictures(const CPictureSearch& search, const CSRect& rect)
{
    CWords pictures = CollectObjectsInRect(search.XPictures, rect);
    std::erase_if(pictures, [&](const CWordFragment* picture) {
        const CSRect& place = picture->GetRect();
        // The picture must cover more than five sixths of the area: of 6000 pixels, over 5000.
        // With source text, a smaller one that lies wholly inside will do, too.
        const bool isFilled =
            6 * GetArea(place & rect) > 5 * GetArea(rect) || (search.IsSourceText && Contains(rect, place));
        // The box around both must stay below 6/5 of the area: for 6000 pixels, 7200 is already
        // too much.
        return !isFilled || 6 * GetArea(rect) <= 5 * GetArea(place | rect);
    });
    return pictures;
}

void fitAreas(CPictureAreas& areas, const CPictureSearch& search, const CAreaFitting& fitting)
{
    for (CPictureArea& area : areas) {
        fitting.FindFrame(area);
        fitting.FitToContent(area);
        fitting.FitToCrossingLines(area);
    }
    for (CPictureArea& area : areas) {
        // Fitting comes first: against a rectangle that is still too large, a picture could miss
        // the five sixths.
        area.XPictures = collectFillingPictures(search, area.Rect);
        if (area.XPictures.empty())
            continue;
        fitting.FindFrame(area);
        fitting.FitToContent(area);
        for (const CWordFragment* picture : area.XPictures) {
            fitting.FitToCrossingLines(area, &picture->GetRect());
            fitting.FitToSourcePicture(area, picture->GetRect());
        }
    }
}

// The search lives on in the picture until someone asks for its text.
void deferTexts(CPictureDocumentModelObject& picture, const CSRect& rect,
    const std::shared_ptr<const CPictureSearch>& search, const Vtl::CPtr<const CLineFragments>& lines)
{
    // Captured by value, for the finder may run after the extraction has returned, when references
    // to its locals would dangle.
    picture.SetInnerObjectsFinder([=] {
        const CUnconstrainedTexts texts = FetchTextInPicture(*search, rect, *lines);
        return CInnerObjects(texts.begin(), texts.end());
    });
}

Vtl::CPtr<CPictureDocumentModelObject> createPicture(const CPictureArea& area, const CPictureSearch& search)
{
    // It may reach out of the region a little.
    const CRegionPtr region = search.Region.Clone();
    // The clone keeps the shared search unchanged. With a text height of 20, a column from 100 to
    // 500 and an area from 90 to 530, the picture runs from 90 to 520.
    region->Inflate(search.TextHeight, search.TextHeight);
    region->IntersectWithRect(area.Rect);

    const auto picture = CPictureDocumentModelObject::Create(region, search.Page);
    if (area.HasFrame())
        picture->SetSeparatorsBox(area.Frame);
    picture->SetBaseQuality(area.Quality);
    CXPictures xPictures;
    for (const CWordFragment* fragment : area.XPictures)
        fragment->AddXPicturesTo(xPictures);
    picture->SetXPictures(xPictures);
    picture->Update();
    return picture;
}

}

CPicturesExtractor::CPicturesExtractor(CPicturesSearchArea area, CPagePtr page, CPicturesExtractorOptions options)
    : area(std::move(area)), page(std::move(page)), options(options)
{
}

Vtl::CPtr<CPictureDocumentModelObject> CPicturesExtractor::Extract(bool isImage) const
{
    const auto sharedSearch = std::make_shared<const CPictureSearch>(area, page);
    const CPictureSearch& search = *sharedSearch;
    CPictureArea picture{.Rect = FindContentRect(search)};
    if (picture.Rect.IsEmpty())
        return nullptr;
    const CPictureSurroundings surroundings(search);
    picture.XPictures = collectFillingPictures(search, picture.Rect);

    const CAreaGrowth growth(search, surroundings, options.UseSeparators);
    picture.Rect = growth.GrowByDrawings(growth.GrowByObjects(picture.Rect));
    const CAreaFitting fitting(search, surroundings, CAreaFitting::TMode::Judge);
    fitting.FindFrame(picture);
    fitting.FitToContent(picture);
    fitting.FitToCrossingLines(picture);
    // The rating is multiplied into the quality the area already has. No minimum applies here, so
    // a poor picture is returned with its low quality.
    picture.Quality = picture.Quality * RateArea(picture, isImage, options.UseSeparators, search, surroundings);
    const auto object = createPicture(picture, search);
    if (options.ShouldFetchText)
        deferTexts(*object, picture.Rect, sharedSearch, surroundings.Lines);
    return object;
}

void CPicturesExtractor::FetchTexts(CPictureDocumentModelObject& picture) const
{
    const auto search = std::make_shared<const CPictureSearch>(area, page);
    // The rectangle is that of the finished picture's region. Of the surroundings, only the lines
    // are kept.
    deferTexts(picture, picture.GetRegion().Rect, search, CPictureSurroundings(*search).Lines);
}

CPictureObjects CPicturesExtractor::ExtractAll() const
{
    constexpr CQuality minQuality(256);
    const auto sharedSearch = std::make_shared<const CPictureSearch>(area, page);
    const CPictureSearch& search = *sharedSearch;
    CPictureAreas areas = FindCandidateAreas(search);
    if (areas.empty())
        return {};
    const CPictureSurroundings surroundings(search);
    growAreas(areas, CAreaGrowth(search, surroundings, options.UseSeparators));
    const CAreaFitting fitting(search, surroundings, CAreaFitting::TMode::Correct);
    fitAreas(areas, search, fitting);

    std::erase_if(areas, [&](CPictureArea& candidate) {
        // On a page without source objects a frame is enough for an image; otherwise source
        // pictures must cover the place as well.
        const bool isImage =
            candidate.HasFrame() && (!page->HasSourceObjects() || IsCoveredBySourcePictures(candidate.Rect, search));
        candidate.Quality = candidate.Quality * RateArea(candidate, isImage, /*rateBoxes*/ false, search, surroundings);
        // A candidate has to meet the region itself; the margin that createPicture adds doesn't
        // count.
        return candidate.Quality < minQuality || !search.Region.IntersectsRect(candidate.Rect);
    });
    // Labels are text, so they come in only now. Those that two drawings share make them one picture.
    for (CPictureArea& picture : areas)
        fitting.AddLabels(picture);
    // Rating is over by now: a merged picture isn't rated again.
    MergeAreasSideBySide(areas);

    CPictureObjects pictures;
    for (const CPictureArea& picture : areas) {
        pictures.Add(createPicture(picture, search));
        if (options.ShouldFetchText)
            deferTexts(*pictures.back(), picture.Rect, sharedSearch, surroundings.Lines);
    }
    return pictures;
}

}
