/*
 * Fits the paragraphs of a column to the objects in it by two operations that change the caller's
 * list in place. AttachCaptions takes paragraphs out of the list and gives them to objects.
 * SplitParagraphsAtObjects replaces those that overlap an object by their free lines. If captions
 * are attached first, they are out of the list and can't be split any more.
 */
#include "Conflicts/TextAroundObjects.h"

#include "Text/Captions/CaptionsFinder.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

using CObjects = CDocumentObjectsConflictsResolver::CObjects;

namespace {

int getMeanLineHeight(const CConflictContext& context, const CParagraphs& paragraphs)
{
    // Paragraphs count by their lines: three lines of 20 and one of 40 give 100 / 4 = 25. Without
    // any line a default from the context avoids a division by zero.
    long long heights = 0, count = 0;
    for (const auto& paragraph : paragraphs) {
        heights += 1LL * paragraph->GetLines().Size() * paragraph->GetLineHeight();
        count += paragraph->GetLines().Size();
    }
    return count == 0 ? context.GetPixels(6) : static_cast<int>(Vtl::RoundDiv(heights, count));
}

// AttachCaptions casts these types to ICaptionedDocumentModelObject, so a type added here must
// implement it.
bool canHaveCaptions(const Vtl::CPtr<CDocumentModelObject>& object)
{
    const TDocumentModelObjectType type = object->GetType();
    return type == DMOT_Table || type == DMOT_Picture || type == DMOT_Chart;
}

// Both are taken to share the columns of their text column. A little overlap is none.
bool runsIntoObject(
    const CConflictContext& context, const CParagraphDocumentModelObject& paragraph, const CObjects& objects)
{
    const int lineHeight = paragraph.GetLineHeight();
    // A line height of 40 gives a margin of 10, or 13 on a synthetic page. With 10, an object that
    // begins 10 pixels above the paragraph's bottom is still clear of it, but 11 pixels count. A
    // height of -1 leaves no tolerance.
    const int margin = lineHeight == -1 ? 0 : lineHeight / (context.Page.IsSourceImageSynthetic() ? 3 : 4);
    return std::ranges::any_of(objects, [&](const auto& object) {
        return object->GetType() != DMOT_HandwrittenMark && // these are written over the text
               object->GetRect().top + margin < paragraph.GetRect().bottom &&
               paragraph.GetRect().top < object->GetRect().bottom - margin;
    });
}

}

void AttachCaptions(const CConflictContext& context, const CObjects& objects, CParagraphs& paragraphs)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& object : objects) {
        if (canHaveCaptions(object))
            rects.Add(object->GetRect());
    }
    CParagraphs candidates = CCaptionsFinder::SelectCandidateParagraphs(rects, paragraphs);
    const int lineHeight = getMeanLineHeight(context, candidates);
    for (const auto& object : objects) {
        if (!canHaveCaptions(object))
            continue;
        const CCaptionsFinder finder(object->GetRect(), paragraphs, lineHeight);
        CParagraphs attached;
        for (const TCaptionSide side : {CS_Above, CS_Below}) {
            const CParagraphs caption = finder.Find(candidates, side);
            if (!caption.empty())
                Vtl::CheckedCast<ICaptionedDocumentModelObject>(object)->SetCaption(CCaption(caption), side);
            attached.AppendArray(caption);
        }
        const auto isAttached = [&](const auto& paragraph) { return std::ranges::count(attached, paragraph) > 0; };
        // The paragraphs must leave both lists, or the next object could take them again. This
        // waits until both sides are searched, so the finder works on the list it was built with.
        std::erase_if(paragraphs, isAttached);
        std::erase_if(candidates, isAttached);
    }
}

CDropCapDocumentModelObject::CComponents SplitParagraphsAtObjects(
    const CConflictContext& context, const CObjects& objects, CParagraphs& paragraphs)
{
    CDropCapDocumentModelObject::CComponents dropCaps;
    CParagraphs lines;
    // The predicate also saves the lines and the drop cap of a paragraph before it goes.
    std::erase_if(paragraphs, [&](const auto& paragraph) {
        if (!runsIntoObject(context, *paragraph, objects))
            return false;
        for (const auto& line : paragraph->GetLines())
            lines.Add(CParagraphDocumentModelObject::FromLine(line, paragraph->GetAlignment()));
        if (paragraph->GetDropCap() != nullptr)
            dropCaps.AppendArray(paragraph->GetDropCap()->GetComponents());
        return true;
    });
    std::erase_if(lines, [&](const auto& line) { return runsIntoObject(context, *line, objects); });
    // Sorts just the new lines; the whole list needn't be in order by top afterwards.
    Vtl::QuickSort(lines, ByTop);
    paragraphs.AppendArray(lines);
    return dropCaps;
}

}
