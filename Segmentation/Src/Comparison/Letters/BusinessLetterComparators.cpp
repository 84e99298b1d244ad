/*
 * Weighs a judged reading of a page against another that has a letter with pictures. CRivalContent
 * first gathers what the judged reading found, from pictures to text and tables, and then rates
 * the place of a letter picture against it. scorePictures sums these ratings, or falls back on the
 * incuts of a single column when the judged reading has the same pictures. PenalizeLostSeals
 * subtracts what scoreFrames gives for large framed pictures. Positive results speak against the
 * judged reading, negative ones against the letter.
 */
#include "Comparison/Letters/BusinessLetterComparators.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "Comparison/ColumnsReading.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// What another reading has found where a letter has its pictures.
class CRivalContent {
public:
    explicit CRivalContent(const CDocumentModelInstance& instance)
    {
        for (const CFoundBlock* block : instance.GetFoundLayout()->GetBlocks()) {
            switch (block->GetType()) {
            case FBT_Picture:
            case FBT_Chart:
                // Pictures are merged, so several of them may cover a place together. Handwritten
                // marks stay apart, and one mark has to cover it alone.
                pictures->UniteWith(block->GetRegion());
                break;
            case FBT_HandwrittenMark:
                handwriting.Add(block->GetRegion().Clone());
                break;
            case FBT_Table:
                if (FindModelInstance(instance, DMK_KeyValueModel) == nullptr)
                    tables.Add(block->GetRect());
                break;
            default:
                break;
            }
        }
        collectText(instance);
    }

    // Whether it has the same there, so that nothing is to be said.
    bool HasPictureAt(const CSRect& place) const
    {
        return pictures->ContainsRect(place) ||
               std::ranges::any_of(handwriting, [&](const CRegionPtr& mark) { return mark->ContainsRect(place); });
    }

    // What speaks for a picture in this place, from -20 to 64.
    int Score(const CSRect& place) const
    {
        // The upper end is 52 + 32 - 20 = 64, for a place with no text near it and nothing in it.
        // A place crowded by text and fully covered falls to -20.
        constexpr int textScore = -20, dropCapScore = -10, tableScore = -16;
        constexpr int besidePictureScore = 36, besideTextScore = 52, freeScore = 32, doubt = 20;
        const auto isInTable = [&](const CSRect& table) { return Contains(Inflated(table, 1, 1), place); };
        const auto isInText = [&](const CTextPlace& text) { return Contains(text.Surroundings, place); };
        // The order matters: a place that lies in text and in a table gets -20, not -16. It has to
        // fit in the surroundings of one line or block. A place that straddles two lines goes on
        // to the ramps below.
        if (std::ranges::any_of(texts, isInText))
            return textScore;
        if (std::ranges::any_of(dropCaps, [&](const CSRect& dropCap) { return Contains(place, dropCap); }))
            return dropCapScore;
        if (std::ranges::any_of(tables, isInTable))
            return tableScore;

        const long long area = GetArea(place);
        long long nearText = 0, covered = pictures->GetAreaInRect(place);
        for (const CTextPlace& text : texts) {
            nearText += GetArea(text.Surroundings & place);
            // Overlaps are added up without merging, so the sum can exceed the area. The lower
            // limit of 0 below keeps the free share from turning negative.
            covered += GetArea(text.Rect & place);
        }
        for (const auto& rects : {dropCaps, tables}) {
            for (const CSRect& rect : rects)
                covered += GetArea(rect & place);
        }
        for (const CRegionPtr& mark : handwriting)
            covered += mark->GetAreaInRect(place);
        // A picture that reaches into the place without filling it lowers the best result from 64
        // to at most 48.
        const int maxScore = pictures->IntersectsRect(place) ? besidePictureScore : besideTextScore;
        return InterpolateByQuality(0, maxScore, CalculateDescendingQuality(nearText, 0LL, area)) +
               static_cast<int>(std::max(area - covered, 0LL) * freeScore / area) - doubt;
    }

private:
    struct CTextPlace {
        CSRect Rect, Surroundings;
    };

    // That of text columns, also in the parts of a page. Other models have no lines to tell, only blocks.
    void collectText(const CDocumentModelInstance& instance)
    {
        constexpr CDocumentModelKinds modelsOfColumns{
            DMK_SingleColumnModel, DMK_MultyColumnModel, DMK_MarginTextModel, DMK_CompoundPageModel};
        // Whole blocks count here whatever their quality, and no drop caps are collected, so such
        // a reading never gets dropCapScore.
        if (FindModelInstance(instance, modelsOfColumns) == nullptr) {
            for (const CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(instance))
                texts.Add({text->GetRect(), Inflated(text->GetRect(), 1, 1)});
            return;
        }
        for (const CTextColumnDocumentModelObject* column : CollectColumns(instance, AllDocumentModelKinds)) {
            for (const auto* paragraph : CollectObjects<CParagraphDocumentModelObject>(*column))
                collectText(*paragraph, column->GetRect().Width());
        }
    }

    // Short lines may be what is written beside a seal.
    void collectText(const CParagraphDocumentModelObject& paragraph, int columnWidth)
    {
        constexpr CQuality minQuality(683);
        if (paragraph.GetDropCap())
            dropCaps.Add(paragraph.GetDropCap()->GetRect());
        for (const auto& line : paragraph.GetLines()) {
            if (line->GetRect().Width() > 4 * columnWidth / 10 && line->GetQuality() >= minQuality)
                texts.Add({line->GetRect(), Inflated(line->GetRect(), 1, line->GetRect().Height() / 2)});
        }
    }

    const CRegionPtr pictures = CreateEmptyRegion();
    Vtl::CArray<CRegionPtr> handwriting;
    Vtl::CArray<CTextPlace> texts; // lines, or blocks whose lines are unknown
    Vtl::CArray<CSRect> dropCaps, tables;
};

// In lines of text, a third off.
int measureIncuts(const CSingleColumnDocumentModelInstance& instance)
{
    constexpr int maxLines = 22;
    const int height = instance.GetMeanLineHeight(), gap = instance.GetMeanLineGap();
    // Without both means there is no line pitch to divide by.
    if (height == -1 || gap == -1 || height + gap == 0)
        return 0;
    int sum = 0;
    // Whole lines are counted first: an incut 200 high at a pitch of 40 has 5 lines and gives 2 *
    // 5 / 3 = 3. Incuts of fewer than two lines give nothing.
    for (const CAnalyzedIncut& incut : instance.GetIncuts())
        sum += 2 * (incut.Incut.Rect.Height() / (height + gap)) / 3;
    return std::min(sum, maxLines);
}

// From -32 to 32.
int scorePictures(const CPictureObjects& pictures, const CDocumentModelInstance& other, int margin)
{
    constexpr int maxScore = 32;
    const CRivalContent rival(other);
    // Kept apart from the score, since ratings of 20 and -20 add up to 0 and must still keep the
    // incuts out of the result.
    bool isContested = false;
    int score = 0;
    for (const auto& picture : pictures) {
        const CSRect place = Inflated(picture->GetRect(), margin, margin);
        if (!rival.HasPictureAt(place)) {
            score += rival.Score(place);
            isContested = true;
        }
    }
    if (isContested)
        return std::clamp(score, -maxScore, maxScore);
    // Here the other reading has all pictures of the letter, so the incuts of its single column
    // speak for it, down to -22.
    const auto* column = FindModelInstance<CSingleColumnDocumentModelInstance>(other);
    return column != nullptr ? -measureIncuts(*column) : 0;
}

// How much the framed pictures of the other reading hold besides those of the letter. One that cuts through a picture
// of the letter says nothing.
int scoreFrames(const CPictureObjects& pictures, const CDocumentModelInstance& other)
{
    constexpr int maxScore = 32;
    int score = 0;
    for (const CFoundPictureBlock* frame : CollectFoundBlocks<CFoundPictureBlock>(other)) {
        if (!frame->IsFramed)
            continue;
        long long held = 0;
        // The search stops at the first picture that is cut, so the held area may be incomplete
        // then. It is used only if nothing is cut.
        const bool isCutting = std::ranges::any_of(pictures, [&](const auto& picture) {
            const Image::IRegion& region = *picture->GetRegion().Region;
            const bool isHeld = frame->GetRegion().Contains(region);
            held += isHeld ? region.GetArea() : 0;
            return !isHeld && frame->GetRegion().Intersects(region);
        });
        const long long area = frame->GetRegion().GetArea();
        // A frame of area 1000 around pictures of 250 gives 750 * 32 / 1000 = 24. A frame that
        // holds no picture gives nothing.
        if (!isCutting && held > 0)
            score += static_cast<int>((area - held) * maxScore / area);
    }
    return score;
}

}

int PenalizeLostSeals(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* letter = FindModelInstance<CBusinessLetterDocumentModelInstance>(other);
    if (letter == nullptr || letter->GetPictures().empty() ||
        FindModelInstance(judged, DMK_BusinessLetterModel) != nullptr)
        return 0;
    const int margin = PointsToPixels(1, context.PageObjects->GetContent()->GetResolution());
    // Both helpers get the judged reading as their other one. The difference is not clamped again,
    // so framed pictures can push it below -32.
    return scorePictures(letter->GetPictures(), judged, margin) - scoreFrames(letter->GetPictures(), judged);
}

}
