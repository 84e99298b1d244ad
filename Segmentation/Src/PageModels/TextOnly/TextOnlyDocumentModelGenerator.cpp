/*
 * Turns the words of a page into text blocks and hands them out as a single instance. Words and
 * obstacles make lines, the lines help to find objects, and lines that run into such objects are
 * built again before the blocks are formed. The order matters: the rebuilding changes both the
 * lines and the obstacles, and the block builder takes the changed ones.
 */
#include "PageModels/TextOnly/TextOnlyDocumentModelGenerator.h"

#include "PageModels/ReadingOrder.h"
#include "PageModels/TextOnly/TextOnlyDocumentModelInstance.h"
#include "PageModels/TextOnly/TextOnlyLines.h"
#include "PageModels/TextOnly/TextOnlyObjects.h"
#include "Text/Blocks/TextBlockBuilder.h"

namespace Velmora {

namespace {

using TextOnly::CLineFragmentPtrs;
using TextOnly::CPageObjectsFound;

// The rectangles are compared first, then the picture's real shape, so a line in a notch of the
// picture does not count as a hit.
bool hasIntersecting(const CPictureObjects& pictures, const CSRect& rect)
{
    return std::ranges::any_of(pictures, [&](const auto& picture) {
        return Intersects(picture->GetRect(), rect) && picture->GetRegion().Region->IntersectsRect(rect);
    });
}

// For CPictureObjects the overload above is chosen over this template, so here rectangles alone
// decide.
bool hasIntersecting(const auto& objects, const CSRect& rect)
{
    return std::ranges::any_of(objects, [&](const auto& object) { return Intersects(object->GetRect(), rect); });
}

// Lines that run into an object are taken apart, and what lies outside makes new lines that keep out of it. In special
// text only tables are worth it.
void rebuildLinesAroundObjects(const CDocumentModelContext& context, const CPageObjectsFound& found, bool isEmergency,
    CObstacles& obstacles, CLineFragmentPtrs& lines)
{
    if (found.IsEmpty())
        return;
    const auto add = [&](const auto& objects) { obstacles.insert(obstacles.end(), objects.begin(), objects.end()); };
    add(found.Tables);
    add(found.Charts);
    add(found.Screenshots);

    const bool isTablesOnly = context.IsSourceText();
    const auto isInObject = [&](const auto& object) {
        const CSRect& rect = object->GetRect();
        return hasIntersecting(found.Tables, rect) ||
               (!isTablesOnly && (hasIntersecting(found.Pictures, rect) || hasIntersecting(found.Charts, rect) ||
                                     std::ranges::any_of(found.Screenshots, [&](const auto& screenshot) {
                                         return Intersects(screenshot->GetContentRect(), rect) ||
                                                hasIntersecting(screenshot->GetInnerObjects(), rect) ||
                                                hasIntersecting(screenshot->GetAdditionalTextBlocks(), rect);
                                     })));
    };
    // If the last two of a line's five words lie in a table, the first three are kept here for a
    // new line and the other two are left to the table.
    CWords freeWords;
    for (const auto& line : lines) {
        if (isInObject(line))
            std::ranges::copy_if(line->GetWordFragments(), std::back_inserter(freeWords), std::not_fn(isInObject));
    }
    // This must follow the gathering of the free words. The old lines have to go, or the words
    // outside the object would stand in two lines.
    std::erase_if(lines, isInObject);
    lines.AppendArray(TextOnly::BuildLines(context, freeWords, obstacles, isEmergency));
}

}

// The variants read one context differently: neither may get the other's instance from the cache.
bool CTextOnlyDocumentModelGenerator::IsEqualTo(const CDocumentModelGenerator& other) const
{
    // The cast holds only for an object of the same type, so the base comparison has to stay
    // first.
    return CDocumentModelGenerator::IsEqualTo(other) &&
           isEmergency == static_cast<const CTextOnlyDocumentModelGenerator&>(other).isEmergency;
}

Vtl::CPtr<CDocumentModelInstance> CTextOnlyDocumentModelGenerator::GenerateNextInstance()
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    const CWords words = TextOnly::CollectWords(context, isEmergency);
    CObstacles obstacles = TextOnly::CollectObstacles(context, isEmergency);
    CLineFragmentPtrs lines = TextOnly::BuildLines(context, words, obstacles, isEmergency);
    CPageObjectsFound found = TextOnly::FindObjects(context, lines, isEmergency);
    rebuildLinesAroundObjects(context, found, isEmergency, obstacles, lines);

    const CTextBlockBuilder builder(page, {.SaveAllText = !isEmergency});
    CUnconstrainedTexts texts;
    for (const auto& block : builder.BuildTextBlocks({lines.begin(), lines.end()}, obstacles, found.GetRegions()))
        texts.Add(CUnconstrainedText::BuildFromRegion(*block, /*isAdditional*/ false, &page));
    SortForReading(texts);

    // The same words would only give the same blocks again, so there is no second instance.
    SetExhausted();
    return new CTextOnlyDocumentModelInstance(*this, std::move(texts), std::move(found), isEmergency);
}

// The bound is exact, as the instance is created with this very quality.
CQuality CTextOnlyDocumentModelGenerator::CalculateQualityUpperBound() const
{
    return CTextOnlyDocumentModelInstance::FixedQuality;
}

}
