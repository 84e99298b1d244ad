/*
 * Keeps what is known of a picture and makes one quality and one rectangle of it. Setters that
 * bear on these only store their value and mark the picture as outdated; Update then calculates
 * both anew, and GetQuality insists on that order. A change of captions updates by itself, but
 * only a picture that was up to date. Inner objects may come from a finder, which runs at the
 * first request for them.
 */
#include "Pictures/PictureDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode pictureIds;

// The rectangle is valid at once, the quality only after the first Update.
CPictureDocumentModelObject::CPictureDocumentModelObject(CRegionPtr givenRegion, const CPagePtr& source)
    : CDocumentModelObject(DMOT_Picture, pictureIds.GenerateId(), source)
{
    region.Region = std::move(givenRegion);
    updateRects();
}

Vtl::CPtr<CPictureDocumentModelObject> CPictureDocumentModelObject::Create(CRegionPtr region, const CPagePtr& source)
{
    return new CPictureDocumentModelObject(std::move(region), source);
}

CQuality CPictureDocumentModelObject::GetQuality() const
{
    Vtl::CheckInternal(isUpToDate);
    return quality;
}

const CInnerObjects& CPictureDocumentModelObject::GetInnerObjects() const
{
    if (findInnerObjects) {
        // What the finder returns goes behind the objects added before. It is dropped only after
        // it has returned, so it must not ask this picture for its inner objects: it would be
        // called again.
        innerObjects.AppendArray(findInnerObjects());
        findInnerObjects = nullptr;
    }
    return innerObjects;
}

void CPictureDocumentModelObject::SetBaseQuality(CQuality value)
{
    baseQuality = value;
    isUpToDate = false;
}

void CPictureDocumentModelObject::SetClassifierQualities(CQuality descriptive, CQuality pictureVsText)
{
    descriptiveQuality = descriptive;
    pictureVsTextQuality = pictureVsText;
    isUpToDate = false;
}

void CPictureDocumentModelObject::SetInnerTextCounts(CInnerTextCounts first, CInnerTextCounts second)
{
    firstCounts = first;
    secondCounts = second;
    isUpToDate = false;
}

void CPictureDocumentModelObject::SetXPictures(const CXPictures& value)
{
    xPictures = value;
    isUpToDate = false;
}

void CPictureDocumentModelObject::AddXPicture(AuxInfo::IDocumentImage* image)
{
    xPictures.Add(image);
    isUpToDate = false;
}

void CPictureDocumentModelObject::SetSeparatorsBox(const CSeparatorsBox& frame)
{
    region.Frame = frame;
    isUpToDate = false;
}

void CPictureDocumentModelObject::AddInnerObject(Vtl::CPtr<CDocumentModelObject> object)
{
    innerObjects.Add(std::move(object));
    isUpToDate = false;
}

void CPictureDocumentModelObject::Update()
{
    updateRects();
    quality = calculateQuality();
    isUpToDate = true;
}

void CPictureDocumentModelObject::updateRects()
{
    region.Rect = GetRegionRect(*region.Region) | region.Frame.Rect;
    // Captions widen only the rectangle of the object. That of the region stays without them, so
    // whoever counts ink in it does not count the caption's.
    SetRect(region.Rect | GetCaptionsRect());
}

void CPictureDocumentModelObject::OnCaptionChanged()
{
    // A picture still being set up may have no quality yet, and Update would end in an internal
    // error. Its own later Update takes the captions in.
    if (isUpToDate)
        Update();
}

// Counts can raise a weak quality by half, and never lower it.
CQuality CPictureDocumentModelObject::calculateQuality() const
{
    constexpr CQuality fromXPicture(896), leastWithBase(256), countsWeight(512);
    CQuality result = baseQuality;
    if (!descriptiveQuality.IsUndefined() && !pictureVsTextQuality.IsUndefined()) {
        const CQuality descriptive = xPictures.IsEmpty() ? descriptiveQuality : descriptiveQuality | fromXPicture;
        const CQuality classified = pictureVsTextQuality * descriptive;
        // The classifiers count only if both have spoken. Beside a base quality they can merely
        // reduce it, and the 256 keeps a part of it even if they find no picture at all.
        result = result.IsUndefined() ? classified : (classified | leastWithBase) * result;
    }
    const auto addCounts = [&](const CInnerTextCounts& counts, int times) {
        if (counts.Reference == -1 || counts.Compared == -1)
            return;
        // The second counts need twice the excess: with a reference of 200 the ramp runs from 400
        // to 800, and 600 is halfway. For the first it would run from 200 to 400.
        const long long usual = 1LL * times * counts.Reference;
        const CQuality ramp = CalculateAscendingQuality(1LL * counts.Compared, usual, 2 * usual);
        result = result.IsUndefined() ? ramp : result | ramp * countsWeight;
    };
    addCounts(firstCounts, 1);
    addCounts(secondCounts, 2);
    Vtl::CheckInternal(!result.IsUndefined());
    return result;
}

}
