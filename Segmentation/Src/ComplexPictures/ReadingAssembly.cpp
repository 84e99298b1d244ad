/*
 * Turns the grown pictures and the nested analyses into one reading. Blocks on pictures come
 * first, then those of the analyses in reading order, and only then the picture objects, because
 * whether a picture is a background depends on the complete list of blocks. Texts of a picture
 * become blocks if it shows text, and inner objects of the picture otherwise. Line height and gap
 * are medians over analyses and picture texts.
 */
#include "ComplexPictures/ReadingAssembly.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "PageModels/ReadingOrder.h"
#include "Toolset/Src/Numbers/Rivals.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Pictures

// The picture of the source document that has the same place on it; null: none.
AuxInfo::IDocumentImage* findSourceImage(const CPicturesPage& page, const CComplexPictureRegion& picture)
{
    constexpr int margin = 2;
    Vtl::CRect inSource = picture.Rect;
    // Images of the source document know their place in its own coordinates, so the picture is
    // converted to these before the two are compared.
    page.Context.PageObjects->ConvertToSource(inSource);
    const CSRect rect(inSource);
    // The tolerance grows with the picture but stops at the text height. For a picture of 1280 by
    // 640 and a text height of 30 it is min(30, 10) + 2 = 12. The 2 makes up for the margin by
    // which the picture is widened below.
    const int maxShift = std::min(page.TextHeight, std::min(rect.Width(), rect.Height()) / 64) + 2;
    for (const CWordFragment* object : picture.Objects) {
        // Read without a check, so each of the picture's objects must have its source information.
        for (const auto& item : object->XInfo->Items) {
            const auto* image = dynamic_cast<const CXRasterImageObjectInfo*>(&*item);
            if (image == nullptr || !image->Image)
                continue;
            const CSRect imageRect(image->Image->GetRect()), outerRect = Inflated(rect, margin, margin);
            // Lopsided on purpose of the two tests: the image may stick out of the picture by no
            // more than the margin, but may fall short of it by more. The first match is taken.
            if (Contains(outerRect, imageRect) && AreRectsClose(outerRect, imageRect, maxShift))
                return image->Image;
        }
    }
    return nullptr;
}

Vtl::CPtr<CPictureDocumentModelObject> createPicture(const CPicturesPage& page, const CComplexPictureRegion& picture)
{
    const auto object = CPictureDocumentModelObject::Create(picture.Region, page.Context.PageObjects);
    if (AuxInfo::IDocumentImage* const image = findSourceImage(page, picture))
        object->AddXPicture(image);
    // The counterpart of createBlocksOnPictures, which takes the texts of the other pictures, so
    // each text ends up in one place. Inner objects later lower the picture's base quality by
    // their area.
    if (!picture.HasText) {
        for (const auto& text : picture.Texts)
            object->AddInnerObject(text);
    }
    return object;
}

// Whether a text or a table lies on the picture, and doesn't just touch it. Texts that were found apart from those of
// the page don't count.
bool isBackground(const CPictureRegion& picture, const CFoundBlocks& blocks, int maxTouch)
{
    // The smaller side decides: with a limit of 6, an overlap of 200 by 5 is a mere touch.
    const auto isLarge = [maxTouch](const CSRect& rect) { return std::min(rect.Width(), rect.Height()) > maxTouch; };
    return std::ranges::any_of(blocks, [&](const auto& block) {
        const auto* text = dynamic_cast<const CFoundTextBlock*>(&*block);
        // The rectangles are tried first, as intersecting regions costs more. The regions must
        // overlap too, since the rectangle of a picture with an irregular outline can reach over
        // text beside it.
        return !(text != nullptr && text->IsAdditional) && isLarge(block->GetRect() & picture.Rect) &&
               isLarge(GetRegionRect(*GetIntersection(*picture.Region, block->GetRegion())));
    });
}

// Blocks

// First all texts, then all tables.
CFoundBlocks createBlocksOnPictures(const CPicturesPage& page, const CComplexPictureRegions& pictures)
{
    CFoundLayoutCreator creator(page.Content);
    for (const CComplexPictureRegion& picture : pictures) {
        // Texts of this picture stay with it as inner objects and must not appear as blocks too.
        if (!picture.HasText)
            continue;
        for (const auto& text : picture.Texts)
            creator.AddObject(*text, *page.Context.GetRegion());
    }
    for (const CComplexPictureRegion& picture : pictures) {
        for (const auto& table : picture.Tables)
            creator.AddObject(*table, *page.Context.GetRegion());
    }
    return creator.GetFoundLayout()->GetBlocks();
}

Vtl::CArray<CSRect> getBlocksRects(const CNestedAnalyses& analyses)
{
    Vtl::CArray<CSRect> rects;
    for (const CNestedAnalysis& analysis : analyses) {
        // An analysis without blocks still adds its empty rectangle, so that the numbers in the
        // reading order match those of the analyses.
        CSRect rect;
        for (const CNestedBlock& block : analysis.Blocks)
            rect |= block.Block->GetRect();
        rects.Add(rect);
    }
    return rects;
}

// Lines

int getTextBlocksHeight(const CNestedAnalysis& analysis)
{
    int height = 0;
    for (const CNestedBlock& block : analysis.Blocks) {
        // Heights are added up block by block, so columns side by side count separately, as their
        // lines do.
        if (block.Block->GetType() == FBT_Text || block.Block->GetType() == FBT_Table)
            height += block.Block->GetRect().Height();
    }
    return height;
}

// Each analysis and each text counts with about as many lines as it has.
void measureLines(
    const CComplexPictureRegions& pictures, const CNestedAnalyses& analyses, int& lineHeight, int& lineGap)
{
    Vtl::CArray<CWeightedValue> heights, gaps;
    // -1 stands for an unknown value and is left out; height and gap are independent in this.
    const auto add = [&](int height, int gap, int linesCount) {
        if (height != -1)
            heights.Add({height, linesCount});
        if (gap != -1)
            gaps.Add({gap, linesCount});
    };
    for (const CNestedAnalysis& analysis : analyses) {
        const int height = analysis.Instance->GetMeanLineHeight(), gap = analysis.Instance->GetMeanLineGap();
        // With a height of 30 and a gap of 10 a line takes 40; with an unknown gap, 60. At least
        // 1, since it is divided by next.
        const int lineSpacing = std::max(gap == -1 ? 2 * height : height + gap, 1);
        // Blocks of 400 in height with a spacing of 40 count as 400 / 40 + 1 = 11 lines. The added
        // 1 gives some weight even to an analysis without text blocks.
        add(height, gap, height == -1 ? 1 : getTextBlocksHeight(analysis) / lineSpacing + 1);
    }
    for (const CComplexPictureRegion& picture : pictures) {
        for (const auto& text : picture.Texts)
            add(text->GetLineHeight(), text->GetLineGap(), text->GetLinesCount());
    }
    const auto getUsual = [](const Vtl::CArray<CWeightedValue>& values) {
        // -1 again if nobody knew the value, as there is no median of an empty list.
        return values.empty() ? -1 : GetWeightedMedian(values);
    };
    lineHeight = getUsual(heights);
    lineGap = getUsual(gaps);
}

}

CPicturesReading AssembleReading(
    const CPicturesPage& page, const CComplexPictureRegions& pictures, const CNestedAnalyses& analyses)
{
    CPicturesReading reading;
    reading.Blocks = createBlocksOnPictures(page, pictures);
    for (const int i : GetReadingOrder(getBlocksRects(analyses))) {
        // Added for each analysis, even one that kept no blocks.
        reading.Instances.Add(analyses[i].Instance);
        for (const CNestedBlock& block : analyses[i].Blocks)
            reading.Blocks.Add(block.Block);
    }
    const int maxTouch = CFoundBlock::GetTextMargin(page.Content.GetResolution());
    for (const CComplexPictureRegion& picture : pictures) {
        const auto object = createPicture(page, picture);
        // Needs all blocks to be in the reading. The flag also has to be set before the pictures
        // are rated, because words on a background are not held against it.
        object->SetBackground(isBackground(object->GetRegion(), reading.Blocks, maxTouch));
        reading.Pictures.Add(object);
    }
    measureLines(pictures, analyses, reading.LineHeight, reading.LineGap);
    return reading;
}

}
