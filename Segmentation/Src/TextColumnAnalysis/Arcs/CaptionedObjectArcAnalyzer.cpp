/*
 * Reads an arc as an object with a caption above it, below it or on both sides. The constructor
 * takes the outermost paragraphs as captions and turns each workable combination into a guess.
 * Each step then advances the guess with the highest bound, first by preparing an analyzer for its
 * object, later by asking that analyzer. The bound has to be updated after every such change,
 * because the base class goes by it to decide whether another step is worth taking.
 */
#include "TextColumnAnalysis/Arcs/CaptionedObjectArcAnalyzer.h"

#include "Text/Captions/CaptionQualityCalculator.h"
#include "TextColumnAnalysis/Arcs/LooseWords.h"
#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <numeric>

namespace Velmora {

using COptionalCaption = std::optional<CCaption>;

// What the arc may consist of.
struct CCaptionedObjectArcAnalyzer::CGuess {
    COptionalCaption Above, Below; // at least one
    // What the captions leave of the arc, cut down to the words and separators in it; never empty.
    Vtl::CPtr<const Image::IRegion> ObjectRegion;
    CArcKinds ObjectKinds;
    Vtl::CArray<CQuality> CaptionQualities = {};              // each lowers that of the object
    std::unique_ptr<COrArcAnalyzer> ObjectAnalyzer = nullptr; // null before the first step

    CQuality Rate(CQuality objectQuality) const
    {
        // Caption ratings of 768, 1024 and 512 bring a perfect object down to 384.
        return std::accumulate(CaptionQualities.begin(), CaptionQualities.end(), objectQuality, std::multiplies<>());
    }
    CQuality GetQualityBound() const
    {
        return Rate(ObjectAnalyzer != nullptr ? ObjectAnalyzer->GetQuality() : CQuality::BestQuality);
    }
};

namespace {

// Without the lines next to the object that have gaps as wide as between columns: they belong to it. If all have, the
// paragraph stays whole.
Vtl::CPtr<CParagraphDocumentModelObject> trimCaption(
    const Vtl::CPtr<CParagraphDocumentModelObject>& paragraph, TCaptionSide side, int textHeight)
{
    constexpr int maxSpaceInTextHeights = 5;
    const CLineObjects& lines = paragraph->GetLines();
    const auto isCaptionLine = [&](const auto& line) {
        return line->GetMaxSpace() < maxSpaceInTextHeights * textHeight;
    };
    // Lines are dropped from the object's side up to the first one without a wide gap; those
    // beyond it aren't looked at. With a text height of 20 a space of 100 is too wide, 99 is not.
    // The base() of the reverse search points just past the line found, or to the beginning if
    // there is none, which makes first equal to last.
    auto first = lines.begin(), last = lines.end();
    if (side == CS_Above)
        last = std::find_if(lines.rbegin(), lines.rend(), isCaptionLine).base();
    else
        first = std::ranges::find_if(lines, isCaptionLine);
    if (first == last)
        return paragraph;

    // The paragraph passed in is in the column's own list, so it is left as it is and a new one
    // takes the remaining lines. Calculate comes last, when all of them are in.
    const auto trimmed = CParagraphDocumentModelObject::Create(paragraph->GetSource());
    trimmed->SetInverted(paragraph->IsInverted());
    trimmed->SetVertical(paragraph->IsVertical());
    trimmed->SetAlignment(paragraph->GetAlignment());
    trimmed->SetOrigin(paragraph->GetOrigin());
    std::for_each(first, last, [&](const auto& line) { trimmed->AddLine(line); });
    trimmed->Calculate();
    return trimmed;
}

// The outermost paragraph on this side, unless it reaches out of the arc.
COptionalCaption findCaption(const CArcArea& arc, const CParagraphs& paragraphs, TCaptionSide side)
{
    if (paragraphs.empty())
        return std::nullopt;
    const auto& paragraph = side == CS_Above ? *std::ranges::min_element(paragraphs, ByTop)
                                             : *std::ranges::max_element(paragraphs, ByBottom);
    // No paragraph further in is tried instead: this side then has no caption.
    if (!arc.Contains(paragraph->GetRect()))
        return std::nullopt;
    const int textHeight = arc.Context.GetTypicalLineHeight();
    CCaption caption(trimCaption(paragraph, side, textHeight));
    // A long paragraph belongs to the text, even if it stands right beside the object.
    const CQuality shortness = CalculateDescendingQuality(caption.GetLines().Size(), 6, 12);
    caption.SetQuality(
        CCaptionQualityCalculator(arc.Context.GetContent(), textHeight).CalculateQuality(caption) * shortness);
    return caption;
}

// How well the caption keeps to the left edge, the right edge or the centre of its object.
CQuality rateAlignment(const CSRect& caption, const CSRect& object)
{
    // One matching edge or centre is enough. For an object 300 wide, 50 pixels off gives half and
    // 100 the worst.
    const int distance = std::min({std::abs(object.left - caption.left), std::abs(object.right - caption.right),
        std::abs(GetCenterX(object) - GetCenterX(caption))});
    return CalculateDescendingQuality(distance, 0, object.Width() / 3);
}

void setCaptions(CDocumentModelObject& object, const COptionalCaption& above, const COptionalCaption& below)
{
    auto& captioned = *Vtl::CheckedCast<ICaptionedDocumentModelObject>(&object);
    if (above.has_value())
        captioned.SetCaption(above, CS_Above);
    if (below.has_value())
        captioned.SetCaption(below, CS_Below);
}

}

CCaptionedObjectArcAnalyzer::CCaptionedObjectArcAnalyzer(const CArcArea& arc) : CArcAnalyzer(AK_CaptionedObject, arc)
{
    const CParagraphs paragraphs = arc.CollectParagraphs();
    // A lone paragraph is the outermost on both sides, so it is tried as either caption.
    const COptionalCaption above = findCaption(arc, paragraphs, CS_Above);
    const COptionalCaption below = findCaption(arc, paragraphs, CS_Below);
    if (above.has_value())
        addGuess(above, std::nullopt);
    if (below.has_value())
        addGuess(std::nullopt, below);
    if (above.has_value() && below.has_value())
        addGuess(above, below);
    // Without guesses this sets the worst quality, so Analyze never gets to analyzeNext, which
    // needs at least one.
    updateQualityBound();
}

CCaptionedObjectArcAnalyzer::~CCaptionedObjectArcAnalyzer() = default;

void CCaptionedObjectArcAnalyzer::addGuess(const COptionalCaption& above, const COptionalCaption& below)
{
    // Only tables have captions on both sides, and only a thorough analysis looks for tables with captions.
    CArcKinds kinds;
    if (arc.Context.Has(AF_ExhaustiveAnalysis))
        kinds |= AK_Table;
    if (!above.has_value() || !below.has_value())
        kinds |= {AK_KnownChart, AK_UnknownChart, AK_Picture, AK_Screenshot};
    // Without exhaustive analysis two captions leave no kind at all, and the guess is dropped
    // below.
    kinds &= arc.Context.GetArcKinds();
    CSRect rest = arc.Rect;
    if (above.has_value())
        rest.top = above->GetRect().bottom;
    if (below.has_value())
        rest.bottom = below->GetRect().top;
    if (kinds.IsEmpty() || !arc.Region->IntersectsRect(rest))
        return;
    // Blank space around the object is cut off first, so that alignment is measured against the
    // object itself. A rest without any objects makes no guess.
    const auto object = arc.Context.GetAprioriQualities().GetObjectsRegion(GetIntersection(*arc.Region, rest));
    if (object->IsEmpty())
        return;

    CGuess guess{.Above = above, .Below = below, .ObjectRegion = object, .ObjectKinds = kinds};
    const auto addCaption = [&](const COptionalCaption& caption, TCaptionSide side) {
        if (caption.has_value()) {
            guess.CaptionQualities.Add(caption->GetQuality());
            guess.CaptionQualities.Add(RateCaptionIsolation(arc, *caption, side));
            guess.CaptionQualities.Add(rateAlignment(caption->GetRect(), GetRegionRect(*object)));
        }
    };
    addCaption(above, CS_Above);
    addCaption(below, CS_Below);
    guesses.Add(std::move(guess));
}

// Objects are prepared no earlier than their guess is the best: until then any may be perfect.
CArcAnalysisResultPtr CCaptionedObjectArcAnalyzer::analyzeNext(CCutOffIntervals& cutOffs)
{
    CGuess& best = *std::ranges::max_element(guesses, {}, &CGuess::GetQualityBound);
    CArcAnalysisResultPtr result;
    // Preparing is a step of its own and gives no reading. It replaces the assumed perfect quality
    // with the analyzer's own bound, so another guess may lead at the next step.
    if (best.ObjectAnalyzer == nullptr) {
        best.ObjectAnalyzer = std::make_unique<COrArcAnalyzer>(arc.Context, best.ObjectRegion, best.ObjectKinds);
    } else if (const CArcAnalysisResultPtr found = best.ObjectAnalyzer->Analyze(cutOffs)) {
        Vtl::CheckInternal(found->Objects.Size() == 1);
        setCaptions(*found->Objects[0], best.Above, best.Below);
        result = new CArcAnalysisResult(kind, best.Rate(found->Quality), found->Objects);
    }
    updateQualityBound();
    return result;
}

void CCaptionedObjectArcAnalyzer::updateQualityBound()
{
    CQuality bound = CQuality::WorstQuality;
    for (const CGuess& guess : guesses)
        bound = std::max(bound, guess.GetQualityBound());
    setQualityBound(bound);
}

}
