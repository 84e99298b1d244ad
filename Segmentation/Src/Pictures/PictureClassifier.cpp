// Two independent estimates speak for a picture, and either can do it alone: a classifier, which looks at the ink of
// the region, and the free space around it, since text has other text close by.

#include "Pictures/PictureClassifier.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Classification/FeaturesCalculator.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <unordered_set>

namespace Velmora {

// The page without its text.
struct CPictureClassifier::CMarginImages {
    CMarginImages(Vtl::CPtr<Image::IImage> image, int textHeight)
        : Rows(std::move(image)), Columns(ImageWrapper::TransposeBWImage(*Rows)), TextHeight(textHeight)
    {
    }

    // Rows must stay declared before Columns. Members are initialised in the order of declaration,
    // and Columns is the transpose of *Rows, because the argument has already been moved away by
    // then.
    const Vtl::CPtr<Image::IImage> Rows, Columns;
    const int TextHeight;
};

namespace {

template<class T>
void appendObjects(const CRectangularObjectsContainer<T>& objects, CObstacles& obstacles)
{
    for (const auto& object : objects)
        obstacles.Add(object);
}

// Builds lines anew from the page's words instead of taking over lines that others made. Rules,
// dotted lines, edges and gaps go in as obstacles. The index false stands for horizontal, true for
// vertical.
Vtl::CPtr<CLineFragments> buildTextLines(const Corvaine::IPageObjects& page, bool useVertWords)
{
    const CPageContent& content = *page.GetContent();
    CWords words(content.WordFragments->begin(), content.WordFragments->end());
    if (useVertWords)
        words.insert(words.end(), content.VertWordFragments->begin(), content.VertWordFragments->end());

    CObstacles obstacles;
    for (const bool isVertical : {false, true}) {
        appendObjects(*content.BlackSeparators[isVertical], obstacles);
        appendObjects(*content.DottedSeparators[isVertical], obstacles);
        appendObjects(*content.GradientSeparators[isVertical], obstacles);
    }
    // Vertical gaps are obstacles in every language, horizontal ones only for the hieroglyphic
    // groups.
    if (Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()))
        appendObjects(*content.WhiteSeparators[false], obstacles);
    appendObjects(*content.WhiteSeparators[true], obstacles);
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, obstacles);
}

}

Vtl::CPtr<Image::IImage> CreateNonTextImage(const CPageContent& content, const CLines& lines)
{
    constexpr CQuality minTextQuality(512);
    std::unordered_set<const CRasterComponent*> text;
    for (const CLineFragment* line : lines) {
        // The ink of a doubtful line stays in the image. Beside it a region finds less free space
        // than beside a line that counts as text.
        if (line->GetTextQuality() < minTextQuality)
            continue;
        for (const auto& word : line->GetWordFragments()) {
            if (word->RasterInfo)
                text.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());
        }
    }
    Vtl::CArray<Vtl::CPtr<const CRasterComponent>> nonText;
    for (const auto& component : *content.RasterComponents) {
        // The lookup compares addresses. A component is left out only if the word refers to the
        // very object that stands in RasterComponents, not to an equal copy.
        if (!text.contains(component))
            nonText.Add(component);
    }
    return content.ExtendedImage->CreateImage(content.GetPageRect(), nonText);
}

CPictureClassifier::CPictureClassifier(const Corvaine::IPageObjects& page, CPictureClassifierOptions options)
    : page(page), options(std::move(options))
{
}
CPictureClassifier::~CPictureClassifier() = default;

// The operator | never lowers a quality, so free space can only add to what the classifier says.
// It does not depend on the question: both questions get the same addition for the same region.
CQuality CPictureClassifier::EstimatePictureProbability(const Image::IRegion& region, TPictureQuestion question) const
{
    Vtl::CheckInternal(!region.IsEmpty());
    const CQuality byInk = estimateByClassifier(region, question);
    return options.UseMargins ? byInk | estimateByMargins(region) : byInk;
}

CQuality CPictureClassifier::estimateByClassifier(const Image::IRegion& region, TPictureQuestion question) const
{
    // The features are calculated on the source image, so the region has to leave page coordinates
    // first. A region that is not empty on the page may still become empty here, hence the second
    // check.
    const CRegionPtr onSource = GetRegionInSource(region, page);
    Vtl::CheckInternal(!onSource->IsEmpty());

    // Both classifiers are asked for the probability of the same target, PO_Picture. A classifier
    // put in their place must know that target, too.
    const auto classifier = CClassifiersManager::GetObject()->GetClassifier(u"Pictures",
        question == TPictureQuestion::IsDescriptive ? u"Pictures.PictureDescriptive" : u"Pictures.PictureVsText");
    return classifier->EstimateProbability(
        CFeaturesCalculator::Calculate(classifier->GetFeaturesSet(), *onSource, page),
        classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PO_Picture)));
}

CQuality CPictureClassifier::estimateByMargins(const Image::IRegion& region) const
{
    const CMarginImages& images = getMarginImages();
    const int height = images.TextHeight;
    // The rectangle around the region is measured, not its shape. With a text height of 20 up to
    // 400 pixels of ink are tolerated and the reach is 40 pixels, which matches the default
    // MaxMargin of 2. A margin of 30 gives 30/20 = 1.5, halfway between the default limits; the
    // rational keeps that fraction, where whole numbers would give 1.
    const int margin = MeasureRectBorder(GetRegionRect(region), {*images.Rows, *images.Columns},
        {.MaxInk = height * height, .Reach = 2 * height}, TClearSides::All);
    return CalculateAscendingQuality(Vtl::rational(margin, height), options.MinMargin, options.MaxMargin);
}

const CPictureClassifier::CMarginImages& CPictureClassifier::getMarginImages() const
{
    constexpr int usualTextHeightInPoints = 10;
    // Lines and images cost much, so they are made once, at the first question about margins, and
    // serve all later ones. Changes to the page's words or separators after that are not noticed.
    if (!marginImages) {
        const CPageContent& content = *page.GetContent();
        const Vtl::CPtr<CLineFragments> ownLines = buildTextLines(page, options.UseVertWords);
        // These are plain pointers into ownLines, which therefore has to live until the image is
        // made. The image itself needs the lines no more.
        const CLines lines(ownLines->begin(), ownLines->end());
        int height = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->EstimateTextHeight(lines);
        // Without a usable estimate 10 points are assumed, about 42 pixels at 300 dpi. The height
        // is a divisor in estimateByMargins, so -1 must not get through.
        if (height == -1)
            height = PointsToPixels(usualTextHeightInPoints, content.GetResolution());
        marginImages = std::make_unique<CMarginImages>(CreateNonTextImage(content, lines), height);
    }
    return *marginImages;
}

CInkCounts CountObjectsInsideRegion(const CRasterComponents& components, const CPictureRegion& picture)
{
    CInkCounts counts;
    for (const CRasterComponent* component : CollectObjectsInRect(components, picture.Rect)) {
        const CSRect& rect = component->GetRect();
        // A component that sticks out of the rectangle is left out altogether. One that passes
        // counts with all its pixels and runs, even where they lie outside the region.
        if (Contains(picture.Rect, rect) && picture.Region->IntersectsRect(rect)) {
            counts.BlackPixels += component->BlackPixels;
            counts.Runs += component->HorzRuns + component->VertRuns;
        }
    }
    return counts;
}

// All ink becomes the reference and drawn ink the number compared with it, first in pixels, then
// in runs. The setter makes the picture outdated, so Update has to follow before its quality is
// read.
void CountDrawnInk(const CPageContent& content, CPictureDocumentModelObject& picture)
{
    const CInkCounts ink = CountObjectsInsideRegion(*content.RasterComponents, picture.GetRegion());
    const CInkCounts drawn = CountObjectsInsideRegion(*content.DrawnComponents, picture.GetRegion());
    picture.SetInnerTextCounts({ink.BlackPixels, drawn.BlackPixels}, {ink.Runs, drawn.Runs});
}

}
