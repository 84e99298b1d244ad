/*
 * Weighs an empty page against a reading that has found something. PenalizeLostText charges the
 * empty page for good words in the region that the other reading covers, PenalizeEmptyLayout
 * charges a reading that found nothing, and PenalizeLostLine decides about a page with one line,
 * if need be by having it recognized. The returned number is a penalty on the judged instance, so
 * a negative one speaks for it.
 */
#include "Comparison/Text/EmptyPageComparators.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Platform/Language/LanguageGroup.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

namespace {

// Null: the column has something else.
const CLineDocumentModelObject* getOnlyLine(const CSingleColumnDocumentModelInstance& page)
{
    // The pointer that is returned belongs to the column, so it mustn't outlive the page.
    const CDocumentModelObjects& objects = page.GetTextColumn().GetObjects();
    if (!page.GetIncuts().empty() || objects.Size() != 1)
        return nullptr;
    const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(&*objects[0]);
    return paragraph != nullptr && paragraph->GetLines().Size() == 1 ? &*paragraph->GetLines()[0] : nullptr;
}

// A long line of good letters.
bool isClear(const CLineDocumentModelObject& line)
{
    // Spaces are left out, so that a few letters set far apart don't pass for a long line. At a
    // height of 20 the letters need more than 60 pixels.
    constexpr CQuality minQuality(896);
    return line.GetHeight() > 0 && line.GetQuality() >= minQuality &&
           line.GetRect().Width() - line.GetRegularSpacesSum() > 3 * line.GetHeight();
}

// By the best of its words.
CQuality read(const CDocumentModelContext& context, const CLineDocumentModelObject& line)
{
    // The caller must have made sure that there is a recognizer and that it is available.
    const auto text = context.Recognizer->RecognizeRect(
        GetRectToRecognize(*context.PageObjects, *context.Recognizer, line.GetRect()), line.IsInverted(), false, 0);
    // This is the bottom of the range, so a line in which no words are found counts as surely not
    // text.
    Vtl::rational confidence = -1;
    for (const Corvaine::CRecognizedLine& found : text->Lines) {
        for (const Corvaine::CRecognizedWord& word : found.Words)
            confidence = std::max(confidence, word.Variants[0].Confidence);
    }
    return CalculateAscendingQuality(confidence, -1, 1);
}

}

int PenalizeLostText(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxScore = 90, enoughText = 5; // in square words
    // The search goes through wrappers, so an empty page inside another model is judged as well.
    if (FindModelInstance(judged, DMK_EmptyPageModel) == nullptr)
        return 0;
    // A copy is needed because the next two steps change the region, and the original belongs to
    // the other reading.
    const CRegionPtr lost = other.GetCoveredRegion()->Clone();
    lost->Subtract(*judged.GetCoveredRegion());
    lost->IntersectWith(*context.GetRegion());
    if (lost->IsEmpty())
        return 0;

    const int group = context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(group);
    // Words at or below the first quality count nothing, those from the second on count in full.
    const int doubtfulQuality = isSpecial ? 512 : 905, sureQuality = isSpecial ? 819 : 952;
    int text = 0;
    const auto addWords = [&](const CWordFragments& words) {
        // The query goes by the bounding box, which may take in words between the pieces of the
        // region; RegionIntersects below drops those.
        for (const CWordFragment* word : CollectObjectsInRect(words, GetRegionRect(*lost))) {
            // The count runs on through both calls, so vertical words aren't looked at once there
            // is enough text.
            if (text >= enoughText)
                break;
            const CSRect& rect = word->GetRect();
            const int length = std::max(rect.Width(), rect.Height()), thickness = std::min(rect.Width(), rect.Height());
            const CQuality quality = CalculateAscendingQuality(word->TextQuality.Value(), doubtfulQuality, sureQuality);
            if (quality > CQuality::WorstQuality && RegionIntersects(*lost, *word))
                text += InterpolateByQuality(0, length / thickness, quality);
        }
    };
    const CPageContent& page = *context.PageObjects->GetContent();
    addWords(*page.WordFragments);
    if (context.IsCjkText())
        addWords(*page.VertWordFragments);
    // A count of 1 still gives 0, 3 gives 45, and 5 or more gives 90.
    return InterpolateByQuality(0, maxScore, CalculateAscendingQuality(text, 1, enoughText));
}

int PenalizeEmptyLayout(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    return other.GetKind() == DMK_EmptyPageModel && judged.GetFoundLayout()->Root->GetChildren().empty() ? 100 : 0;
}

int PenalizeLostLine(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int clearScore = 16, maxScore = 32;
    const auto* page = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&other);
    // This also governs clear lines, which aren't read: without a usable recognizer the score is 0
    // for them too.
    const bool canRead =
        context.Recognizer && context.Recognizer->IsAvailable() &&
        !Glossaro::IsHardToReadLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    if (page == nullptr || judged.GetKind() != DMK_EmptyPageModel || !canRead)
        return 0;
    const auto* line = getOnlyLine(*page);
    if (line == nullptr)
        return 0;
    // A clear line is spared the reading. For another, a confidence of 1 gives 32, 0 gives 0 and
    // -1 gives -32 in favour of the empty page.
    return isClear(*line) ? clearScore : InterpolateByQuality(-maxScore, maxScore, read(context, *line));
}

}
