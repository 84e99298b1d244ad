/*
 * Represents a seal or signature on a page as one or more located objects, with a rectangle around
 * them and, if that isn't exact, a region. Create starts from a single located object, and Merge
 * joins two results of the same page into a new one without changing either. Questions about kind
 * and quality are answered from the list of located objects, which Merge must therefore keep free
 * of duplicates.
 */
#include "Pictures/SealSignatureDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

// Shared by all objects of the class: each takes a new id when constructed, so a merged one
// doesn't inherit the id of a part.
static Quillon::CSelfRegisterListNode sealSignatureIds;

namespace {

// Null when the union of both is a rectangle because one contains the other.
CRegionPtr uniteRegions(const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b)
{
    const CSRect &first = a.GetRect(), &second = b.GetRect();
    // The outer one must have no region of its own, which means that it fills its rectangle; the
    // shape of the inner one then adds nothing.
    if ((!a.Region && Contains(first, second)) || (!b.Region && Contains(second, first)))
        return nullptr;
    // Uniting changes the region in place, so a's own is cloned first.
    const CRegionPtr region = a.Region ? a.Region->Clone() : Image::CreateRegion(first);
    if (b.Region)
        region->UniteWith(*b.Region);
    else
        region->UniteWithRect(second);
    return region;
}

}

CSealSignatureDocumentModelObject::CSealSignatureDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_SealSignature, sealSignatureIds.GenerateId(), source)
{
}

// Region stays unset, so the object counts as its whole rectangle.
Vtl::CPtr<CSealSignatureDocumentModelObject> CSealSignatureDocumentModelObject::Create(
    const CLocatedObject& located, const CPagePtr& source)
{
    const Vtl::CPtr<CSealSignatureDocumentModelObject> result = new CSealSignatureDocumentModelObject(source);
    result->locatedObjects.Add(located);
    result->SetRect(CSRect(located.Rect));
    return result;
}

Vtl::CPtr<CSealSignatureDocumentModelObject> CSealSignatureDocumentModelObject::Merge(
    const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b)
{
    // The callers must rule out a shared located object beforehand, for the lists are simply
    // joined below and it would be in the result twice.
    Vtl::CheckInternal(a.GetSource() == b.GetSource() && !HasCommonLocatedObject(a, b));
    const Vtl::CPtr<CSealSignatureDocumentModelObject> result = new CSealSignatureDocumentModelObject(a.GetSource());
    for (const auto* part : {&a, &b}) {
        result->locatedObjects.AppendArray(part->locatedObjects);
        for (const CWordFragment* word : part->WordFragments)
            result->WordFragments.Add(word);
    }
    // The rectangle spans both parts and the gap between them; the region tells what is really
    // covered.
    result->SetRect(a.GetRect() | b.GetRect());
    result->Region = uniteRegions(a, b);
    return result;
}

bool CSealSignatureDocumentModelObject::IsSeal() const
{
    return isAssociatedWith(PO_Seal);
}

bool CSealSignatureDocumentModelObject::IsSignature() const
{
    return isAssociatedWith(PO_Signature);
}

// One matching object is enough, so after a merge both IsSeal and IsSignature can be true.
bool CSealSignatureDocumentModelObject::isAssociatedWith(TPageObject kind) const
{
    return std::ranges::any_of(locatedObjects,
        [name = Vtl::UnicodeStr(kind)](const CLocatedObject& object) { return object.Target.IsAssociatedWith(name); });
}

CQuality CSealSignatureDocumentModelObject::GetBestQuality() const
{
    // Also the answer if there are no located objects.
    CQuality best = CQuality::WorstQuality;
    for (const CLocatedObject& object : locatedObjects)
        best = std::max(best, object.Confidence);
    return best;
}

// Two are the same if rectangle and target are equal; a different confidence doesn't matter.
bool CSealSignatureDocumentModelObject::HasCommonLocatedObject(
    const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b)
{
    return std::ranges::any_of(a.locatedObjects, [&](const CLocatedObject& first) {
        return std::ranges::any_of(b.locatedObjects,
            [&](const CLocatedObject& second) { return first.Rect == second.Rect && first.Target == second.Target; });
    });
}

}
