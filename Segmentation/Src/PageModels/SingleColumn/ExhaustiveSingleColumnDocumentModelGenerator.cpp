/*
 * Decides from other models' instances whether an exhaustive one-column reading is still worth its
 * time, and makes that reading step by step. Prepare checks the region and either creates the
 * analyzer or declares the generator exhausted. Generation and the quality bound both dereference
 * the analyzer, so they need a Prepare that has created it. Each call for an instance advances the
 * analysis by one step, and the first column it yields ends the work. The functions at the top
 * hold the tests by which a found instance counts as beyond doubt.
 */
#include "PageModels/SingleColumn/ExhaustiveSingleColumnDocumentModelGenerator.h"

#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "PageModels/TextColumnRating.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Rxyc/RxycPage.h"
#include "Separators/SeparatorsBoxCreatorByRect.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

namespace {

bool isParagraph(const CDocumentModelObject* object)
{
    return object->GetType() == DMOT_Paragraph;
}

// By its own frame, or by rules above and below it and some at its sides.
bool isFramedPicture(const CDocumentModelObject& object, int lineHeight)
{
    // The cast gives null for what is no picture, which makes the answer false; a picture with a
    // frame of its own is true at once. Only the remaining pictures need the search for separators
    // around them.
    const auto* picture = dynamic_cast<const CPictureDocumentModelObject*>(&object);
    if (picture == nullptr || picture->HasFrame())
        return picture != nullptr;
    const CBoxByRectOptions options{.MinCoverageRatio = {4, 10}};
    const auto box = CSeparatorsBoxCreatorByRect(*object.GetSource()->GetContent(), lineHeight, options)
                         .CreateBox(GetRegionRect(*picture->GetRegion().Region));
    // There may be no box at all, so that is tested before its sides are read. Rules at the top
    // and at the bottom are both required.
    return box && !box->Sides[S_Top].Separators.empty() && !box->Sides[S_Bottom].Separators.empty();
}

bool isRuledTable(const CDocumentModelObject& object)
{
    const auto* table = dynamic_cast<const CTableDocumentModelObject*>(&object);
    return table != nullptr && table->GetTable().Structure->GetGrid().HasRuledBorders();
}

// Columns of justified text, or of wide paragraphs, and pages with pictures are hardly one column.
bool isSurelyMultiColumn(const CMultyColumnDocumentModelInstance& instance)
{
    // Each test has its own minimum: a quality of 700 opens only that for pictures, 750 that for
    // wide columns as well, and 820 all three.
    constexpr CQuality minForJustified(820), minForPictures(615), minForWide(717);
    const auto areColumns = [&](const auto& condition) {
        // The paragraph test stands before the condition, and && keeps the condition from running
        // on a column that holds anything else.
        return std::ranges::all_of(instance.GetColumns(), [&](const CTextColumnDocumentModelObject* column) {
            return std::ranges::all_of(column->GetObjects(), isParagraph) && condition(*column);
        });
    };
    const CQuality quality = instance.GetQuality();
    if (quality >= minForJustified && areColumns([](const auto& column) {
            return std::ranges::all_of(column.GetObjects(), [](const CDocumentModelObject* object) {
                // The static cast is valid only because areColumns has already found each object
                // of this column to be a paragraph.
                return static_cast<const CParagraphDocumentModelObject*>(object)->GetAlignment() == TA_LeftAndRight;
            });
        }))
        return true;
    if (quality >= minForPictures &&
        std::ranges::any_of(std::array{DMOT_Picture, DMOT_Chart, DMOT_Screenshot},
            [&](auto type) { return !CollectInstanceObjectsOfType(instance, type).empty(); }))
        return true;

    const int lineHeight = instance.GetMeanLineHeight();
    return quality >= minForWide && lineHeight != -1 && instance.GetIncuts().empty() &&
           areColumns([&](const auto& column) { return column.GetRect().Width() >= 15 * lineHeight; });
}

// Nothing in it could be something else: an exhaustive reading would find the same.
bool isPlainColumn(const CSingleColumnDocumentModelInstance& instance, int lineHeight)
{
    const CDocumentModelObjects& objects = instance.GetTextColumn().GetObjects();
    // Incuts, or a table that is the only object, settle the matter without a look at the rest.
    if (!instance.GetIncuts().empty() || (objects.Size() == 1 && objects[0]->GetType() == DMOT_Table))
        return true;
    const auto isTextOrFramed = [&](const auto& object) {
        return isParagraph(object) || isFramedPicture(*object, lineHeight);
    };
    const auto isTextOrRuled = [](const auto& object) {
        return isParagraph(object) || object->GetType() == DMOT_IndependentCellsAgglomerate || isRuledTable(*object);
    };
    // The two sets are not mixed: paragraphs with a framed picture pass, and so do paragraphs with
    // a ruled table, but a column with both passes neither test and is read again. A column
    // without objects passes.
    return std::ranges::all_of(objects, isTextOrFramed) || std::ranges::all_of(objects, isTextOrRuled);
}

}

int CExhaustiveSingleColumnDocumentModelGenerator::EstimateWork() const
{
    return InterpolateByQuality(0, 200, GetQualityUpperBound());
}

bool CExhaustiveSingleColumnDocumentModelGenerator::AcceptsInstance(const CDocumentModelInstance& instance) const
{
    const int lineHeight = GetTextHeight(instance.GetMeanLineHeight(), context);
    if (const auto* multiColumn = dynamic_cast<const CMultyColumnDocumentModelInstance*>(&instance))
        return !isSurelyMultiColumn(*multiColumn);
    if (const auto* singleColumn = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&instance))
        return !isPlainColumn(*singleColumn, lineHeight);
    // Of the remaining kinds only the one-picture model can be refused, and one framed picture in
    // it is enough for that.
    if (instance.GetKind() != DMK_OnePictureModel)
        return true;
    return std::ranges::none_of(CollectInstanceObjectsOfType(instance, DMOT_Picture),
        [&](const auto& picture) { return isFramedPicture(*picture, lineHeight); });
}

void CExhaustiveSingleColumnDocumentModelGenerator::Prepare()
{
    constexpr CQuality minSplitQuality(960), minColumnQuality(512);
    const Image::IRegion& region = *context.GetRegion();
    // The order matters: coverage is computed only for a region in one piece that is no source
    // text. SetTextArea is called for its effect, too, since IsEqualTo compares the area that it
    // stores. The fitness is tested on the whole region, not on the text area.
    if (!context.IsSourceText() && CountParts(region) <= 1 &&
        SetTextArea(GetBoundingRect(context.GetRxycPage()->CreateCoverage(region, minSplitQuality).GetBlocks())) &&
        IsFitForColumn(region)) {
        analyzer = std::make_unique<CTextColumnAnalyzer>(
            context, CTextColumnAnalyzerOptions{.MinQuality = minColumnQuality, .KeepBestColumnOnly = true});
    } else {
        SetExhausted();
    }
}

// One step of the analysis at a time, so that a good instance of another model can still stop it.
Vtl::CPtr<CDocumentModelInstance> CExhaustiveSingleColumnDocumentModelGenerator::GenerateNextInstance()
{
    constexpr CQuality minQuality(102);
    const std::optional<CAnalyzedColumn> analyzed = analyzer->GetNextColumn();
    // No column after this step leaves the generator open, so that the next call goes on with the
    // analysis.
    if (!analyzed)
        return nullptr;
    // The analyzer keeps only its best column, so there is nothing to come after it, even if the
    // instance then falls below the minimum and null is returned.
    SetExhausted();
    const auto instance = CreateInstance(analyzed->Column, analyzed->Incuts, /*applyAlignmentBonus*/ false);
    return instance->GetQuality() >= minQuality ? instance : nullptr;
}

CQuality CExhaustiveSingleColumnDocumentModelGenerator::CalculateQualityUpperBound() const
{
    return analyzer->GetQualityBound();
}

}
