/*
 * Measures regions of a page, and separately the strokes of handwriting, as named numbers for the
 * classification models. For a region, the page's words first tell which components are letters;
 * ink is then summed over the components near it, and tones and margin come from the gray image
 * and the page rectangle. Lengths are scaled by the resolution or by the object's own size. Both
 * ways compute all their values and then hand out those in the requested set.
 */
#include "Platform/Classification/FeaturesCalculator.h"

#include "Platform/Image/Region.h"
#include "Platform/Image/RunList.h"

#include <unordered_set>

namespace Velmora {

namespace {

// The components that lie in likely words, horizontal or vertical, around the rectangle.
std::unordered_set<const CRasterComponent*> findLetters(const CPageContent& page, const CSRect& rect)
{
    Vtl::CArray<const CWordFragment*> words;
    page.WordFragments->GetMap().GetObjectsInRect(rect, words);
    page.VertWordFragments->GetMap().GetObjectsInRect(rect, words);

    std::unordered_set<const CRasterComponent*> letters;
    Vtl::CArray<const CRasterComponent*> components;
    for (const CWordFragment* word : words) {
        if (word->TextQuality < 512)
            continue;
        const Vtl::CRect wordRect = word->GetRect();
        components.clear();
        page.RasterComponents->GetMap().GetObjectsInRect(word->GetRect(), components);
        // Only components wholly inside the word's rectangle count, and the set keeps one entry
        // for a component found in both a horizontal and a vertical word.
        std::ranges::copy_if(components, std::inserter(letters, letters.end()),
            [&](const CRasterComponent* component) { return wordRect.Contains(component->GetRect()); });
    }
    return letters;
}

// Both rows are sorted runs, walked side by side. Black 10 to 20 and covered 15 to 30 share 5
// pixels; then the black run, which ends first, gives way to the next, as the covered one may
// still reach further black runs.
long long countBlackPixels(Image::IImage& image, const Image::IRegion& region)
{
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image.GetReader());
    const Vtl::CRect rect = region.GetBoundingRect();
    long long count = 0;
    for (int y = std::max(rect.top, 0); y < std::min(rect.bottom, image.GetHeight()); ++y) {
        const CSInterval* black = reader->GetRow(y);
        const CSInterval* covered = region.GetRow(y);
        while (!Image::IsEndOfRuns(*black) && !Image::IsEndOfRuns(*covered)) {
            count += std::max(std::min(black->end, covered->end) - std::max(black->start, covered->start), 0);
            black->end < covered->end ? ++black : ++covered;
        }
    }
    return count;
}

// By how much of the whole range the darkest and the lightest tenth of the region's pixels differ. A sample of them
// will do.
double measureShades(Image::IImage& grayImage, const Image::IRegion& region)
{
    // At 300 dots per inch the step is 4, so about one pixel in 16 is read; below 72 the lower
    // bound of 1 keeps the loops moving.
    const int step = std::max(grayImage.GetInfo().HorizontalResolution / 72, 1);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(grayImage.GetReader());
    const Vtl::CRect rect = region.GetBoundingRect() & Image::GetImageRect(grayImage);
    std::vector<unsigned char> tones;
    for (int y = rect.top; y < rect.bottom; y += step) {
        const unsigned char* const row = reader->GetRow(y);
        for (const CSInterval* run = region.GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            for (int x = std::max<int>(run->start, rect.left); x < std::min<int>(run->end, rect.right); x += step)
                tones.push_back(row[x]);
        reader->ReleaseRow(y);
    }
    if (tones.empty())
        return 0;
    // Reorders the tones, which does no harm as only their ranks matter. With 101 samples it picks
    // positions 90 and 10; tones 230 and 30 there give 200 / 255, about 0.78.
    const auto getQuantile = [&tones](std::size_t tenths) {
        const auto quantile = tones.begin() + static_cast<std::ptrdiff_t>((tones.size() - 1) * tenths / 10);
        std::ranges::nth_element(tones, quantile);
        return *quantile;
    };
    return (getQuantile(9) - getQuantile(1)) / 255.;
}

// Between a rectangle and the nearest edge of the page, in pixels. Other shapes have none.
int measureMargin(const Image::IRegion& region, const Vtl::CRect& page)
{
    const Vtl::CRect rect = region.GetBoundingRect();
    const int margin =
        std::min({rect.left - page.left, rect.top - page.top, page.right - rect.right, page.bottom - rect.bottom});
    return region.IsRectangle() ? std::max(margin, 0) : 0;
}

}

CObjectFeatures CFeaturesCalculator::Calculate(
    const CFeaturesSet& set, const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    Vtl::CheckInternal(!region.IsEmpty());
    // The caller's region stays as given: the gray image below is read with it, while the other
    // measures use the converted copy.
    const auto pageRegion = region.Clone();
    page.ConvertToPage(*pageRegion);
    const CSRect rect(pageRegion->GetBoundingRect());

    const CPageContent& content = *page.GetContent();
    const auto letters = findLetters(content, rect);
    // Shares out a component's black pixels by the part of its box inside the region, as if they
    // were spread evenly: 100 pixels in a 20 by 10 box, with 50 of its 200 covered, count as 25.
    const auto countInk = [&](const CRasterComponents& components, const auto& isCounted) {
        Vtl::CArray<const CRasterComponent*> nearby;
        components.GetMap().GetObjectsInRect(rect, nearby);
        double pixels = 0;
        for (const CRasterComponent* component : nearby) {
            const CSRect& box = component->GetRect();
            if (isCounted(component))
                pixels += static_cast<double>(component->BlackPixels) *
                          static_cast<double>(pageRegion->GetAreaInRect(box)) / (box.Width() * box.Height());
        }
        return pixels;
    };
    const auto isAny = [](const CRasterComponent*) { return true; };
    const auto isText = [](const CRasterComponent* each) { return each->IsText; };
    const auto isLetter = [&](const CRasterComponent* each) { return letters.contains(each); };
    // Letters are among the components counted for ink below, so TextInk stays at most 1.
    const double textInk = countInk(*content.RasterComponents, isLetter);
    // Where a drawing is pale, it shows more than its ink.
    double ink = std::max(countInk(*content.RasterComponents, isAny),
        countInk(*content.RasterComponents, isText) + countInk(*content.DrawnComponents, isAny));
    // A region in the shape of a dark border is full of ink, though the border fills little of its own box.
    if (!pageRegion->IsRectangle())
        ink = std::max(ink, static_cast<double>(countBlackPixels(*content.ExtendedImage->GetImage(), *pageRegion)));

    CTempObjectFeatures features;
    features.AddFeatureValue(u"TextInk", ink > 0 ? textInk / ink : 0);
    // The even spread is an estimate and may come out above the area, hence the cap.
    features.AddFeatureValue(u"Ink", std::min(1., ink / static_cast<double>(pageRegion->GetArea())));
    const auto grayImage = page.GetImage(Image::IT_Gray);
    features.AddFeatureValue(u"Shades", grayImage ? measureShades(*grayImage, region) : 0);
    features.AddFeatureValue(u"ShorterSide", std::min(rect.Width(), rect.Height()) * 72. / content.GetResolution());
    features.AddFeatureValue(
        u"Margin", measureMargin(*pageRegion, content.GetPageRect()) * 72. / content.GetResolution());
    // An empty set yields all five values; a name not added above fails the check in GetSubset.
    return features.ToObjectFeatures().GetSubset(set);
}

CObjectFeatures CFeaturesCalculator::CalculateHandwritingFeatures(
    const CFeaturesSet& set, const CRasterObjectInfo& strokes, const Vtl::CSize& size)
{
    const double width = size.width, height = size.height;
    Vtl::CheckInternal(width > 0 && height > 0);

    const double ink = strokes.BlackPixels;
    const int runs = strokes.HorzRuns + strokes.VertRuns;
    int largestSide = 0;
    for (const auto& part : strokes.Components)
        largestSide = std::max({largestSide, part->GetRect().Width(), part->GetRect().Height()});

    CTempObjectFeatures features;
    features.AddFeatureValue(u"Ink", ink / (width * height));
    features.AddFeatureValue(u"PartsCount", strokes.Components.Size());
    features.AddFeatureValue(u"LargestPart", strokes.Components.empty() ? 1 : largestSide / std::max(width, height));
    // Ink per run is close to the stroke's thickness: a 100 by 4 bar has 400 pixels in 4
    // horizontal and 100 vertical runs, so 400 / 104 is about 3.8.
    features.AddFeatureValue(u"StrokeToSide", runs == 0 ? 1 : ink / runs / std::min(width, height));
    return features.ToObjectFeatures().GetSubset(set);
}

}
