/*
 * Looks for objects around the body of a letter in one of two ways, chosen by a flag of the
 * context. The classifier runs on the zones above and below the body; its finds are filtered by
 * confidence, narrowed to their ink and freed of duplicates. Otherwise a handwriting search covers
 * the whole region, and its finds are filtered by where they stand. Both ways need a body with at
 * least one rectangle.
 */
#include "BusinessPages/BusinessLetter/BusinessObjectsSearch.h"

#include "BusinessPages/BusinessLetterObjectsLocator.h"
#include "Pictures/Handwriting/SealsAndSignaturesTools.h"
#include "Pictures/Handwriting/SignatureFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Located objects

// What is rare in a part of the page must be surer.
struct CLocatedKind {
    TPageObject Class;
    TBusinessObjectKind Kind;
    CQuality MinConfidence[2]; // above the body, below it
};
constexpr CLocatedKind locatedKinds[] = {
    {PO_BusinessBlock, TBusinessObjectKind::Requisites, {CQuality(256), CQuality(768)}},
    {PO_Signature, TBusinessObjectKind::Signature, {CQuality(307), CQuality(170)}},
    {PO_Seal, TBusinessObjectKind::Seal, {CQuality(512), CQuality(128)}},
};

bool isOfKind(const CLocatedObject& object, const CLocatedKind& kind)
{
    return object.Target.IsAssociatedWith(Vtl::UnicodeStr(kind.Class));
}

bool isCredible(const CLocatedObject& object, const CSRect& zone, bool isBelowBody)
{
    const CSRect rect(object.Rect);
    // A quarter of the object within the zone is enough. The flag is the index of the bound: a
    // seal of confidence 300 passes below the body (128) but not above it (512). What fits no
    // known kind passes at any confidence.
    return GetArea(rect & zone) >= GetArea(rect) / 4 && std::ranges::none_of(locatedKinds, [&](const auto& kind) {
        return isOfKind(object, kind) && object.Confidence < kind.MinConfidence[isBelowBody];
    });
}

TBusinessObjectKind getKind(const CLocatedObject& object)
{
    // If the target is associated with several classes, the first in the table wins.
    const auto kind = std::ranges::find_if(locatedKinds, [&](const auto& known) { return isOfKind(object, known); });
    return kind != std::end(locatedKinds) ? kind->Kind : TBusinessObjectKind::Other;
}

// Two of one kind in one place are one: the surer stays, of equal ones the later.
void removeDuplicates(CBusinessObjects& objects)
{
    // Two squares of 100 by 100, shifted sideways by 20, have a likeness of 8000 / 12000 and are
    // one; shifted by 30 they have 7000 / 13000 and are two.
    constexpr double maxLikeness = 0.6;
    const auto isSame = [](const CBusinessObject& a, const CBusinessObject& b) {
        return a.Kind == b.Kind && CalcIOU(a.Rect, b.Rect) > maxLikeness;
    };
    for (int i = 0; i < objects.Size(); ++i) {
        for (int j = i + 1; j < objects.Size(); ++j) {
            if (!isSame(objects[i], objects[j]))
                continue;
            if (objects[i].Confidence <= objects[j].Confidence) {
                // The index steps back so that the loop's increment lands on the object that moved
                // into the gap.
                objects.DeleteAt(i--);
                break;
            }
            objects.DeleteAt(j--);
        }
    }
}

CBusinessObjects locateObjects(const CDocumentModelContext& context, const CLetterBody& body)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect& area = context.GetRect();
    const CBusinessLetterObjectsLocator locator(context.PageObjects);
    CBusinessObjects objects;
    for (const bool isBelowBody : {false, true}) {
        const CSRect zone = isBelowBody ? CSRect(area.left, body.Rects.back().bottom, area.right, area.bottom)
                                        : CSRect(area.left, area.top, area.right, body.Rects[0].top);
        const CQuality maxTextQuality(isBelowBody ? 128 : 682);
        // With a line height of 30, zones of up to 120 pixels are skipped, and with them those of
        // no height, where the body reaches the border.
        if (zone.Height() <= 4 * body.LineHeight ||
            !CBusinessLetterObjectsLocator::IsWorthwhile(content, zone, maxTextQuality, 3 * body.LineHeight))
            continue;
        for (const CLocatedObject& located : locator.Locate(zone)) {
            const CSRect rect = CSRect(located.Rect) & area;
            if (rect.IsEmpty() || !isCredible(located, zone, isBelowBody))
                continue;
            const TBusinessObjectKind kind = getKind(located);
            // The object gets the rectangle of its ink, not the located one, and keeps the words
            // found there.
            const SealsAndSignaturesTools::CInk ink = SealsAndSignaturesTools::CollectInk(
                content, rect, area, body.LineHeight, /*isStrict*/ kind == TBusinessObjectKind::Seal);
            if (!ink.Members.IsEmpty()) // else there is nothing but print
                objects.Add({ink.Rect, kind, located.Confidence, ink.Members});
        }
    }
    // This has to wait for the ink rectangles of both zones, as it is these that are compared.
    removeDuplicates(objects);
    return objects;
}

// Signatures

bool isMostlyInBody(const CSRect& rect, const CLetterBody& body)
{
    // A single piece must hold half of it: with 40 percent in each of two pieces it counts as
    // outside.
    return std::ranges::any_of(
        body.Rects, [&](const CSRect& piece) { return 2 * GetArea(piece & rect) >= GetArea(rect); });
}

bool isInk(const CWordFragment& word, const CLetterBody& body)
{
    return !SealsAndSignaturesTools::IsTextLikeWord(word, body.LineHeight);
}

// The search takes long, and most pages have nothing but text outside the body.
bool hasInkAroundBody(const CDocumentModelContext& context, const CLetterBody& body)
{
    return std::ranges::any_of(
        CollectObjectsInRect(*context.PageObjects->GetContent()->WordFragments, context.GetRect()),
        [&](const CWordFragment* word) {
            return 2 * word->GetRect().Height() > 3 * body.LineHeight && isInk(*word, body) &&
                   !isMostlyInBody(word->GetRect(), body);
        });
}

// They stand within the columns of the body, and neither above it nor in it.
CBusinessObjects findSignatures(const CDocumentModelContext& context, const CLetterBody& body)
{
    if (!hasInkAroundBody(context, body))
        return {};
    const CSRect bounds = GetBoundingRect(body.Rects);
    CBusinessObjects objects;
    // The body's density is in 1/1024, so 512 is passed on as one half.
    for (const CHandwrittenText& signature :
        FindSignatures(*context.PageObjects->GetContent(), {.Rect = context.GetRect(),
                                                           .ExcludedRegion = *CreateEmptyRegion(),
                                                           .InkDensity = Vtl::rational(body.InkDensity, 1024),
                                                           .TextHeight = body.LineHeight})) {
        const CSRect& rect = signature.GetRect();
        // A signature may begin between two pieces of the body, but not above the first. One word
        // that isn't like text is enough. Words stays empty on this path.
        if (rect.top >= bounds.top && Intersects(GetColumns(rect), GetColumns(bounds)) && !isMostlyInBody(rect, body) &&
            std::ranges::any_of(signature.WordFragments, [&](const auto* word) { return isInk(*word, body); }))
            objects.Add({rect, TBusinessObjectKind::Signature, signature.VsTextQuality});
    }
    return objects;
}

}

// The finds may still be parts of one object; ConsolidateBusinessObjects joins them.
CBusinessObjects FindBusinessObjects(const CDocumentModelContext& context, const CLetterBody& body)
{
    return context.Has(AF_CanUseLocatingClassifier) ? locateObjects(context, body) : findSignatures(context, body);
}

}
