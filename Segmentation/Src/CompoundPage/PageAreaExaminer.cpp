// The surest splits come first, before any time is spent on an analysis of the area as a whole. If there is none, that
// analysis tells whether the area needs to be split at all. Complex pictures, with text around and in them, are looked
// for last, unless the area looks like a picture anyway.

#include "CompoundPage/PageAreaExaminer.h"

#include "ComplexPictures/Regions/SinglePicture.h"
#include "CompoundPage/Areas/PageAreaObjectsBuilder.h"
#include "CompoundPage/Misreadings/AreaReadWell.h"
#include "CompoundPage/PageAreaAnalyzer.h"
#include "CompoundPage/PageAreaTextMeasures.h"
#include "CompoundPage/SplitJudges/PageSplitComparator.h"
#include "CompoundPage/SplitJudges/PageSplitQualityCalculator.h"
#include "CompoundPage/Splits/PageAreaSplitterByComplexPicture.h"
#include "CompoundPage/Splits/PageSimpleSplit.h"
#include "CompoundPage/Splits/PageSplitsGenerator.h"
#include "PageModels/IncutAnalysis.h"
#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// Before and after the analysis of the area as a whole. The first pass has more obstacles and
// higher thresholds.
enum class CPageAreaExaminer::TPass { First, Second };

namespace {

constexpr CQuality minCoverageQuality(768);
constexpr CQuality maxDoubtfulQuality(768); // of an acceptable analysis that may still be a complex picture
// Lower than any first-pass threshold. With exhaustive analysis a split of 300 misses the 409 of
// the first pass, yet it earns the area a second pass even if the area is read well.
constexpr CQuality minPromisingQuality(244);

// How sure a split has to be: before the area was analysed as a whole, and after that.
struct CSplitThresholds {
    CQuality First, Second;
};

CSplitThresholds getSplitThresholds(const CDocumentModelContext& context)
{
    // Exhaustive analysis is asked about first, so it outranks both the source text and the
    // language.
    if (context.Has(AF_ExhaustiveAnalysis))
        return {CQuality(409), CQuality(11)};
    if (context.IsSourceText())
        return {CQuality(460), CQuality(25)};
    return Glossaro::IsSpecialLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup())
               ? CSplitThresholds{CQuality(409), CQuality(25)}
               : CSplitThresholds{CQuality(293), CQuality(19)};
}

const CPageSplit* chooseBestSplit(
    const CDocumentModelContext& context, const CPageArea& area, const CPageSplits& splits)
{
    const CPageSplitComparator comparator(context, area);
    const CPageSplit* best = nullptr;
    for (const auto& split : splits) {
        // The newcomer wins unless the best so far is judged better, so of two splits that the
        // comparator can't tell apart the later one stays. The result points into the given splits
        // and lives no longer than they do; it is null if there are none.
        if (best == nullptr || !comparator.IsFirstBetter(*best, *split))
            best = split.get();
    }
    return best;
}

CPageAreaSplit describeSplit(const CPageSplit& split, bool isFirstPass, bool isSourceText)
{
    if (const auto* simple = dynamic_cast<const CPageSimpleSplit*>(&split)) {
        // A simple split that passed the high threshold of the first pass counts as certain; a
        // later one has its quality worked out.
        return {.Quality = isFirstPass ? CQuality::BestQuality : simple->CalculateAreaQuality(isSourceText),
            .IsFromFirstPass = isFirstPass,
            .IsVertical = simple->IsVertical()};
    }
    const auto* cutting = dynamic_cast<const CPageSplitByBoxCutting*>(&split);
    return {.Quality = cutting != nullptr ? cutting->GetAreaQuality() : CQuality::BestQuality};
}

// Looks at all ancestors, not just the parent: a paragraph cut out of a column still stands beside
// the other column.
bool isPartOfRow(const CPageArea& area)
{
    const CPageArea* const parent = area.GetParent();
    return parent != nullptr && (parent->GetSplit().IsVertical || isPartOfRow(*parent));
}

// The whole page is left to the contest that the compound page takes part in: it has the other models.
CDocumentModelKinds selectModels(const CDocumentModelContext& context, const CPageArea& area, bool isPicture)
{
    constexpr int maxExhaustiveWidthInPoints = 900;
    CDocumentModelKinds models{DMK_SingleColumnModel, DMK_MultyColumnModel, DMK_OnePictureModel, DMK_EmptyPageModel};
    // At 300 dots per inch the limit is 3750 pixels.
    if (area.GetRect().Width() <=
        PointsToPixels(maxExhaustiveWidthInPoints, context.PageObjects->GetContent()->GetResolution()))
        models |= DMK_ExhaustiveSingleColumnModel;
    // Unlike the models above, these two are tried only if the context enables them as well.
    if (area.GetParent() != nullptr && !isPicture && !isPartOfRow(area))
        models |= context.EnabledModels & CDocumentModelKinds{DMK_KeyValueModel, DMK_TwinTablesModel};
    return models;
}

bool isCoveredByOnePicture(const CPageArea& area, const Corvaine::IPageObjects& page)
{
    const CSRect& rect = area.GetRect();
    Vtl::CArray<const CWordFragment*> words;
    // Asking at the centre alone is enough: a rectangle inside the area with nine tenths of its
    // size has at least nine tenths of its width and of its height, so it can't miss the centre.
    page.GetContent()->WordFragments->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, words);
    return std::ranges::any_of(words, [&](const CWordFragment* word) {
        return IsPlacedPicture(*word, page) && Contains(rect, word->GetRect()) &&
               RegionContains(*area.GetRegion(), *word) && 10 * GetArea(word->GetRect()) >= 9 * GetArea(rect);
    });
}

// Around what stands in the area, without specks.
CSRect getContentRect(const CPageArea& area)
{
    constexpr CPageAreaObjectTypes contents{
        PAT_Line, PAT_Table, PAT_Chart, PAT_Picture, PAT_SeparatorsBox, PAT_PicturePart, PAT_InvertedZone};
    // With a text height of 20 pixels the least height asked for is 6.
    return GetBoundingRect(area.GetObjects().GetObjects(
        contents, area.GetRect(), {.MinHeight = area.GetTextHeight() / 4 + 1, .MinTextQuality = CQuality(512)}));
}

}

void CPageAreaExaminer::Prepare(CPageArea& area) const
{
    // The objects have to come first, as the text is measured on the lines among them.
    BuildPageAreaObjects(context, area);
    MeasurePageAreaText(context, area);
}

void CPageAreaExaminer::Examine(CPageArea& area)
{
    // An area is examined once, while it is still whole. The steps below rely on its having no
    // instance yet.
    Vtl::CheckInternal(area.IsLeaf() && area.State == TPageAreaState::New && !area.Instance);
    if (context.IsSourceText() && splitByComplexPicture(area, /*isReadWell*/ false))
        return;
    if (split(area, TPass::First))
        return;
    // What this finds becomes the instance that the analysis of the whole area has to beat.
    analyzeInvertedZones(area);
    const bool isPicture = isCoveredByOnePicture(area, *context.PageObjects);
    if (isPicture && splitByComplexPicture(area, IsAreaReadWell(context, area)))
        return;
    CPageAreaAnalyzer(context).AnalyzeArea(area, selectModels(context, area, isPicture));
    // Asked anew, because the analysis may have given the area another instance.
    const bool isReadWell = IsAreaReadWell(context, area);
    if ((!isReadWell || area.HasGoodSplitCandidate) && split(area, TPass::Second))
        return;
    // Source text had its try at the very start and a picture had it before the analysis, so
    // neither is tried twice.
    if (!context.IsSourceText() && !isPicture && splitByComplexPicture(area, isReadWell))
        return;
    area.State = TPageAreaState::Examined;
}

bool CPageAreaExaminer::split(CPageArea& area, TPass pass) const
{
    const bool isFirstPass = pass == TPass::First;
    CPageAreaObjectTypes obstacles{PAT_Line, PAT_Chart, PAT_Picture, PAT_SeparatorsBox, PAT_InvertedZone};
    // In the second pass a cut may go through parts of pictures, and outside source text through
    // picture words too.
    if (isFirstPass)
        obstacles |= PAT_PicturePart;
    if (isFirstPass || context.IsSourceText())
        obstacles |= PAT_PictureWord;
    CPageSplits splits = GeneratePageSplits(context, area, obstacles);
    const CPageSplitQualityCalculator calculator(context, area, isFirstPass);
    for (const auto& split : splits)
        split->Quality = calculator.CalculateQuality(*split);
    const auto isPromising = [](const auto& split) { return split->Quality > minPromisingQuality; };
    // Has to be found before the weak splits are erased, since it is about those between the
    // promising quality and the threshold.
    const bool hasPromisingSplit = std::ranges::any_of(splits, isPromising);

    const CSplitThresholds thresholds = getSplitThresholds(context);
    const CQuality threshold = isFirstPass ? thresholds.First : thresholds.Second;
    std::erase_if(splits, [&](const auto& split) { return split->Quality < threshold; });
    if (const CPageSplit* const best = chooseBestSplit(context, area, splits)) {
        // The split is described before the local splits go out of scope; the area keeps the
        // regions and the description, not the split itself.
        area.Split(best->GetSubAreaRegions(), describeSplit(*best, isFirstPass, context.IsSourceText()));
        return true;
    }
    // Set only when the first pass fails, for Examine to read after the analysis. The second pass
    // leaves it alone.
    if (isFirstPass)
        area.HasGoodSplitCandidate = hasPromisingSplit && context.Has(AF_ExhaustiveAnalysis);
    return false;
}

// Unless the area is well explained as it is.
bool CPageAreaExaminer::splitByComplexPicture(CPageArea& area, bool isReadWell)
{
    // The flag has to be checked before the instance is touched: source text comes here with false
    // before it has one. A quality of exactly 768 is still doubtful, and a photo is tried whatever
    // its quality.
    if (isReadWell && area.Instance->GetQuality() > maxDoubtfulQuality && !context.PageObjects->IsSourceImagePhoto())
        return false;
    // Made from the region of the context and not from that of the area, so one coverage serves
    // all areas that this object examines.
    if (!coverage)
        coverage = context.GetRxycPage()->CreateCoverage(*context.GetRegion(), minCoverageQuality);
    return CPageAreaSplitterByComplexPicture(context, *coverage).Split(area);
}

// An area that is mostly light on dark may be a compound page of its own when it is seen inverted.
void CPageAreaExaminer::analyzeInvertedZones(CPageArea& area) const
{
    const auto zones = area.GetObjects().GetObjects(PAT_InvertedZone, area.GetRect());
    if (area.GetParent() == nullptr || zones.empty() ||
        area.GetRegion()->IsEqualTo(*area.GetRoot().GetRegion())) // it would be analysed for ever
        return;
    const CRegionPtr content = GetIntersection(*area.GetRegion(), getContentRect(area));
    long long zonesArea = 0;
    for (const CPageAreaObject* zone : zones)
        zonesArea += zone->GetRegion()->GetArea();
    // The zones must take up seven tenths of the content, not of the area, so wide margins don't
    // count against them. Of 100000 pixels of content 70000 have to be in zones.
    if (10 * zonesArea < 7 * content->GetArea())
        return;
    const CDocumentModelKinds models =
        context.EnabledModels & (IncutModels | CDocumentModelKinds{DMK_ComplexPicturesModel, DMK_KeyValueModel});
    // The compound page is added whether or not the context enables it. The instance is set
    // without a comparison, which is right only while the area has none, and it may stay null.
    area.Instance = CPageAreaAnalyzer(context).Analyze(content, models | DMK_CompoundPageModel);
}

}
