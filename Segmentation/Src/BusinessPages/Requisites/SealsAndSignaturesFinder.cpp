/*
 * Turns what the locator finds in the image into seals and signatures that fit their ink. Each
 * located object passes a check of its confidence and of its area within the region, becomes an
 * object of its own and is grown over the ink around it. Merging comes last, because overlap is
 * judged by the grown shapes.
 */
#include "BusinessPages/Requisites/SealsAndSignaturesFinder.h"

#include "BusinessPages/BusinessLetterObjectsLocator.h"
#include "Pictures/Handwriting/SealsAndSignaturesTools.h"

namespace Velmora {

namespace {

// The least confidence by kind. An object associated with both kinds must reach both limits, and
// one associated with neither isn't held to any.
constexpr struct {
    TPageObject Kind;
    CQuality MinConfidence;
} kinds[] = {
    {PO_Signature, CQuality(128)},
    {PO_Seal, CQuality(170)},
};

bool isAssociatedWith(const CLocatedObject& object, TPageObject kind)
{
    return object.Target.IsAssociatedWith(Vtl::UnicodeStr(kind));
}

bool isSure(const CLocatedObject& object, const CRequisitesPage& page)
{
    const CSRect rect(object.Rect);
    // With a text height of 20, an object of 100 by 100 needs min(2500, 1600) = 1600 pixels inside
    // the region, and one of 40 by 40 needs 400. A large object may thus lie mostly outside.
    const long long minArea = std::min(GetArea(rect) / 4, 4LL * page.TextHeight * page.TextHeight);
    return GetArea(rect & page.Context.GetRect()) >= minArea && std::ranges::none_of(kinds, [&](const auto& rule) {
        return object.Confidence < rule.MinConfidence && isAssociatedWith(object, rule.Kind);
    });
}

// The search starts from the part inside the region and is bounded by it. The rectangle may come
// back empty, and the caller then drops the object.
void growOverInk(CSealSignatureDocumentModelObject& seal, const CRequisitesPage& page)
{
    const CSRect& bounds = page.Context.GetRect();
    auto [rect, members] = SealsAndSignaturesTools::CollectInk(*page.Context.PageObjects->GetContent(),
        seal.GetRect() & bounds, bounds, page.TextHeight, /*isStrict*/ !seal.IsSignature());
    seal.SetRect(rect);
    seal.WordFragments = std::move(members);
}

long long getArea(const CSealSignatureDocumentModelObject& seal)
{
    return seal.Region ? seal.Region->GetArea() : GetArea(seal.GetRect());
}

// Uses the Region of each object that has one and falls back on rectangles for the rest, as
// getArea does, so that areOne compares like with like.
long long getCommonArea(const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b)
{
    if (a.Region && b.Region)
        return a.Region->GetAreaInRegion(*b.Region);
    return a.Region   ? a.Region->GetAreaInRect(b.GetRect())
           : b.Region ? b.Region->GetAreaInRect(a.GetRect())
                      : GetArea(a.GetRect() & b.GetRect());
}

bool areOne(const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b)
{
    // For areas of 1000 and 5000 the limit is 200: a common area of 201 makes them one, 200
    // doesn't.
    return Intersects(a.GetRect(), b.GetRect()) && getCommonArea(a, b) > std::min(getArea(a), getArea(b)) * 20 / 100;
}

void mergeOverlapping(CSealsAndSignatures& seals)
{
    // A merged object can reach one that was already compared and passed over, so passes go on
    // until nothing merges. Each merge removes an object, which ends the loop.
    for (bool hasMerged = true; hasMerged;) {
        hasMerged = false;
        for (int i = 0; i < seals.Size(); i++) {
            // Runs backwards so that a deletion doesn't shift an object still to be compared.
            for (int j = seals.Size() - 1; j > i; j--) {
                if (areOne(*seals[i], *seals[j])) {
                    seals[i] = CSealSignatureDocumentModelObject::Merge(*seals[i], *seals[j]);
                    seals.DeleteAt(j);
                    hasMerged = true;
                }
            }
        }
    }
}

}

CSealsAndSignatures FindSealsAndSignatures(const CRequisitesPage& page)
{
    constexpr CQuality maxTextQuality(682);
    const CDocumentModelContext& context = page.Context;
    if (!context.Has(AF_CanUseLocatingClassifier) || context.GetRect().Height() <= 4 * page.TextHeight ||
        !CBusinessLetterObjectsLocator::IsWorthwhile(
            *context.PageObjects->GetContent(), context.GetRect(), maxTextQuality, 2 * page.TextHeight))
        return {};

    CSealsAndSignatures seals;
    for (const CLocatedObject& object : CBusinessLetterObjectsLocator(context.PageObjects).Locate(context.GetRect())) {
        if (isAssociatedWith(object, PO_BusinessBlock) || !isSure(object, page))
            continue;
        const auto seal = CSealSignatureDocumentModelObject::Create(object, context.PageObjects);
        growOverInk(*seal, page);
        if (!seal->GetRect().IsEmpty())
            seals.Add(seal);
    }
    mergeOverlapping(seals);
    return seals;
}

}
