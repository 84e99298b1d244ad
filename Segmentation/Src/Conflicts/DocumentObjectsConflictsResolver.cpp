/*
 * Settles conflicts between page objects of different types by a table of rules, one for each pair
 * of types, and then fits the text to the objects that are left. Resolve changes the two arrays it
 * is given step by step, and each step works on what the one before has left. The private check
 * for coexistence picks out the pairs in conflict, and ResolvePair names the one that stays. Both
 * turn a pair into ascending order of types before they use a rule, because the functions behind
 * the rules expect their classes in that order.
 */
#include "Conflicts/DocumentObjectsConflictsResolver.h"

#include "Conflicts/Rules/Rules.h"
#include "Conflicts/SpuriousObjects.h"
#include "Conflicts/TextAroundObjects.h"
#include "Toolset/Src/Geometry/Competition.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

using CAnswer = bool (*)(const CConflictContext&, const CDocumentModelObject&, const CDocumentModelObject&);

// A function of two classes of objects as one of any objects.
template<auto Function>
bool ask(const CConflictContext& context, const CDocumentModelObject& a, const CDocumentModelObject& b)
{
    // The parameter of the lambda lets the compiler deduce both classes from the signature of
    // Function, so a row of the table has to name nothing but the function.
    const auto call = [&]<class TFirst, class TSecond>(
                          bool (*function)(const CConflictContext&, const TFirst&, const TSecond&)) {
        return function(context, *Vtl::CheckedCast<TFirst>(&a), *Vtl::CheckedCast<TSecond>(&b));
    };
    return call(Function);
}

bool firstWins(const CConflictContext&, const CDocumentModelObject&, const CDocumentModelObject&)
{
    return true;
}

struct CRule {
    TDocumentModelObjectType First, Second; // ascending
    CAnswer DoesFirstWin;
    CAnswer CanCoexist = nullptr; // whether they may overlap as they do; null: never
};

// Seven types make 7 * 6 / 2 = 21 pairs, and each has its row. A new type needs a row with every
// other one, the smaller type first, or findRule won't find it.
const CRule rules[] = {
    {DMOT_Table, DMOT_TableOfContents, ask<ResolveTableVsTableOfContents>},
    {DMOT_Table, DMOT_Picture, ask<ResolveTableVsPicture>, ask<CanTableAndPictureCoexist>},
    {DMOT_Table, DMOT_Screenshot, ask<ResolveTableVsScreenshot>},
    {DMOT_Table, DMOT_Chart, ask<ResolveTableVsChart>},
    {DMOT_Table, DMOT_IndependentCellsAgglomerate, ask<ResolveTableVsCellsAgglomerate>},
    {DMOT_Table, DMOT_HandwrittenMark, firstWins},
    {DMOT_TableOfContents, DMOT_Picture, ask<ResolveTableOfContentsVsPicture>},
    {DMOT_TableOfContents, DMOT_Screenshot, ask<ResolveTableOfContentsVsScreenshot>},
    {DMOT_TableOfContents, DMOT_Chart, ask<ResolveTableOfContentsVsChart>},
    {DMOT_TableOfContents, DMOT_IndependentCellsAgglomerate, firstWins},
    {DMOT_TableOfContents, DMOT_HandwrittenMark, firstWins},
    {DMOT_Picture, DMOT_Screenshot, ask<ResolvePictureVsScreenshot>},
    {DMOT_Picture, DMOT_Chart, ask<ResolvePictureVsChart>},
    {DMOT_Picture, DMOT_IndependentCellsAgglomerate, ask<ResolvePictureVsCellsAgglomerate>},
    {DMOT_Picture, DMOT_HandwrittenMark, ask<ResolvePictureVsHandwrittenMark>},
    {DMOT_Screenshot, DMOT_Chart, ask<ResolveScreenshotVsChart>},
    {DMOT_Screenshot, DMOT_IndependentCellsAgglomerate, ask<ResolveScreenshotVsCellsAgglomerate>},
    {DMOT_Screenshot, DMOT_HandwrittenMark, firstWins},
    {DMOT_Chart, DMOT_IndependentCellsAgglomerate, ask<ResolveChartVsCellsAgglomerate>},
    {DMOT_Chart, DMOT_HandwrittenMark, firstWins},
    {DMOT_IndependentCellsAgglomerate, DMOT_HandwrittenMark, firstWins},
};

const CRule* findRule(TDocumentModelObjectType a, TDocumentModelObjectType b)
{
    const auto rule = std::ranges::find_if(rules, [&](const CRule& candidate) {
        // The order of the arguments doesn't matter here. Two equal types find nothing, as no row
        // has the same type twice.
        return candidate.First == std::min(a, b) && candidate.Second == std::max(a, b);
    });
    return rule != std::end(rules) ? rule : nullptr;
}

}

CDropCapDocumentModelObject::CComponents CDocumentObjectsConflictsResolver::Resolve(
    CParagraphs& paragraphs, CObjects& objects) const
{
    Vtl::QuickSort(objects, ByTop);
    RemoveLosers(
        objects, [&](int first, int second) { return !canCoexist(*objects[first], *objects[second]); },
        [&](int first, int second) { return ResolvePair(*objects[first], *objects[second]); });
    // This comes before the captions are attached, so that an object that is dropped takes no
    // paragraph with it.
    if (ShouldRemoveSpuriousObjects)
        std::erase_if(objects, [&](const auto& object) { return IsSpuriousObject(context, *object, paragraphs); });
    AttachCaptions(context, objects, paragraphs);
    Vtl::QuickSort(objects, ByTop); // they may have grown upwards
    return SplitParagraphsAtObjects(context, objects, paragraphs);
}

bool CDocumentObjectsConflictsResolver::ResolvePair(const CDocumentModelObject& a, const CDocumentModelObject& b) const
{
    // The answer is turned round along with the pair. For a handwritten mark and a table the rule
    // is asked about (table, mark), firstWins says true, and the mark gets false.
    if (a.GetType() > b.GetType())
        return !ResolvePair(b, a);
    const CRule* const rule = findRule(a.GetType(), b.GetType());
    Vtl::CheckInternal(rule != nullptr);
    return rule->DoesFirstWin(context, a, b);
}

bool CDocumentObjectsConflictsResolver::HasRule(TDocumentModelObjectType a, TDocumentModelObjectType b)
{
    return findRule(a, b) != nullptr;
}

bool CDocumentObjectsConflictsResolver::canCoexist(const CDocumentModelObject& a, const CDocumentModelObject& b) const
{
    if (a.GetType() == b.GetType())
        return true;
    // Unlike in ResolvePair nothing is negated, since coexistence is the same from both sides.
    if (a.GetType() > b.GetType())
        return canCoexist(b, a);
    const CRule* const rule = findRule(a.GetType(), b.GetType());
    // A pair without a rule or without this function counts as a conflict. Only the row of table
    // and picture has one.
    return rule != nullptr && rule->CanCoexist != nullptr && rule->CanCoexist(context, a, b);
}

}
