#pragma once

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// Where charts are looked for, and what every finder of charts reads there.
struct CChartsArea {
    CChartsArea(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<const CLineFragments>& lines, int textHeight)
        : Region(region), Rect(GetRegionRect(*region)), Page(page), Lines(lines), TextHeight(textHeight)
    {
    }

    // Whether it lies wholly in the region.
    bool Contains(const CSRect& rect) const { return Region->ContainsRect(rect); }
    const CPageContent& GetContent() const { return *Page->GetContent(); }
    int GetResolution() const { return GetContent().GetResolution(); }
    int GetPixels(int points) const { return PointsToPixels(points, GetResolution()); }
    bool IsSpecialLanguage() const
    {
        return Glossaro::IsSpecialLanguageGroup(Page->GetLanguageInfo()->GetLanguageGroup());
    }
    // The page comes from a document with its own text, pictures and drawings.
    bool IsSourceText() const { return Page->GetLanguageInfo()->TextType == Corvaine::TT_Source; }

    Vtl::CPtr<const Image::IRegion> Region;
    CSRect Rect; // around the region
    CPagePtr Page;
    Vtl::CPtr<const CLineFragments> Lines; // of text; null: there is no reliable word
    int TextHeight;                        // usual thickness of the lines, in pixels; at least 1
};

}
