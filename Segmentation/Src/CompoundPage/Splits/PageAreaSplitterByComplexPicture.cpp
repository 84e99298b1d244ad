/*
 * Gives the pictures of an area parts of their own, or reads the whole area as one picture. For
 * source text, picture words decide the division; otherwise a section creator works from picture
 * parts and obstacles, and each section that it flags has to prove a picture in a nested contest.
 * The readings are collected before the area is divided, so that an attempt without any leaves it
 * undivided.
 */
#include "CompoundPage/Splits/PageAreaSplitterByComplexPicture.h"

#include "ComplexPictures/Sections/ComplexPictureSectionCreator.h"
#include "CompoundPage/PageAreaAnalyzer.h"
#include "CompoundPage/Splits/PictureWordRegions.h"
#include "Models/NestedLayouts.h"
#include "PageModels/IncutAnalysis.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

namespace {

// Also when the picture is all that a column has.
bool isPicture(const CDocumentModelInstance& instance)
{
    if (instance.GetKind() == DMK_ComplexPicturesModel || instance.GetKind() == DMK_OnePictureModel)
        return true;
    const auto* const column = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&instance);
    if (column == nullptr || column->GetTextColumn().GetObjects().Size() != 1)
        return false;
    const TDocumentModelObjectType type = column->GetTextColumn().GetObjects().front()->GetType();
    return type == DMOT_Picture || type == DMOT_Screenshot;
}

}

bool CPageAreaSplitterByComplexPicture::Split(CPageArea& area) const
{
    return context.IsSourceText() ? splitIntoPictureWords(area) : splitIntoSections(area);
}

bool CPageAreaSplitterByComplexPicture::splitIntoSections(CPageArea& area) const
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const auto collect = [&](CPageAreaObjectTypes types) {
        return GetRects(area.GetObjects().GetObjects(
            types, area.GetRect(), CPageAreaLineFilter::WithoutSpecks(content.GetResolution())));
    };
    const Vtl::CArray<CSRect> pictureParts = collect(PAT_PicturePart);
    if (pictureParts.empty())
        return false;
    CComplexPictureSectionCreator sections(*area.GetRegion(), content, coverage, pictureParts,
        /*obstacles*/ collect({PAT_Line, PAT_Table, PAT_SeparatorsBox}));
    sections.CreateSections();
    // With nothing to divide, only the area as a whole can still be the picture.
    if (sections.GetSectionsCount() <= 1)
        return readAsPicture(area);

    Vtl::CArray<Vtl::CPtr<CDocumentModelInstance>> pictures; // of the sections with a picture
    for (int i = 0; i < sections.GetSectionsCount(); ++i) {
        if (!sections.GetSection(i).IsPicture)
            continue;
        // A section that is best read as something else loses its flag, so that the merge below
        // can join it with the other non-picture sections and the list holds exactly one entry for
        // each flag left.
        if (const auto picture = findPicture(sections.GetSection(i).Region))
            pictures.Add(picture);
        else
            sections.ResetPictureFlag(i);
    }
    if (pictures.empty())
        return false;

    constexpr CQuality splitQuality(870);
    sections.MergeNonPictureSections(); // the others keep their order
    CRegions regions;
    for (int i = 0; i < sections.GetSectionsCount(); ++i)
        regions.Add(sections.GetSection(i).Region);
    area.Split(regions, {.Quality = splitQuality});
    // Parts are matched with regions by index and with pictures by counting flags: for the flags
    // no, yes, no, yes, parts 1 and 3 take pictures 0 and 1. The other parts are not marked as
    // examined here.
    for (int i = 0, next = 0; i < sections.GetSectionsCount(); ++i) {
        if (sections.GetSection(i).IsPicture) {
            area.GetParts()[i]->Instance = pictures[next++];
            area.GetParts()[i]->State = TPageAreaState::Examined;
        }
    }
    return true;
}

// Null if the best reading of the section is another one.
Vtl::CPtr<CDocumentModelInstance> CPageAreaSplitterByComplexPicture::findPicture(const CRegionPtr& region) const
{
    constexpr CQuality minQuality(563);
    CDocumentModelContext nested = context;
    nested.SetRegion(region);
    // The mask can only take models away: one that the context has switched off stays off here,
    // too.
    nested.EnabledModels &= (IncutModels - DMK_EmergencyModel) | DMK_ComplexPicturesModel;
    const auto instance = StartNestedContest(nested)->GetNextInstanceAtLeast(minQuality);
    return instance && isPicture(*instance) ? instance : nullptr;
}

// Never the whole page: there the model of complex pictures competes by itself.
bool CPageAreaSplitterByComplexPicture::readAsPicture(CPageArea& area) const
{
    // The parent is tested first, so that the model is not even run on the whole page.
    if (area.GetParent() == nullptr || !CPageAreaAnalyzer(context).AnalyzeArea(area, DMK_ComplexPicturesModel))
        return false;
    area.State = TPageAreaState::Examined;
    return true;
}

bool CPageAreaSplitterByComplexPicture::splitIntoPictureWords(CPageArea& area) const
{
    // Picture words cover such an area completely, so there is nothing beside them to cut off.
    if (LiesInPictureWordRegion(area))
        return readAsPicture(area);
    CRegions regions = FindPictureWordRegions(area, coverage);
    if (regions.empty())
        return false;

    constexpr CQuality splitQuality(1013);
    // The picture words come first, then the separate parts of what they leave, so that no pixel
    // of a picture word is handed out again with the rest.
    const CRegionPtr rest = area.GetRegion()->Clone();
    for (const CRegionPtr& region : regions)
        rest->Subtract(*region);
    regions.AppendArray(GetRegionParts(*rest));
    area.Split(regions, {.Quality = splitQuality});
    return true;
}

}
