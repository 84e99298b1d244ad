/*
 * Makes a text of one object of the page and lets it grow by taking in others.
 */
#include "Pictures/Handwriting/HandwrittenText.h"

namespace Velmora {

// The region is cloned and the ink added to a new object, for Add changes both in place and would
// otherwise alter the page's own objects.
CHandwrittenText::CHandwrittenText(const CShapedObject& object, const CRasterObjectInfo& ink)
    : CRectangularArea(object.GetRect()), Region(object.GetRegion()->Clone()), RasterInfo(new CRasterObjectInfo)
{
    RasterInfo->Add(ink);
}

CHandwrittenText::CHandwrittenText(const CWordFragment& word, bool isSeed) : CHandwrittenText(word, *word.RasterInfo)
{
    IsSeed = isSeed;
    WordFragments.Add(&word);
}

CHandwrittenText::CHandwrittenText(const CBlackSeparator& separator)
    : CHandwrittenText(separator, *separator.RasterInfo)
{
    Separators.Add(&separator);
}

void CHandwrittenText::Add(const CHandwrittenText& other)
{
    SetRect(GetRect() | other.GetRect());
    Region->UniteWith(*other.Region);
    // The old ratings were given for less ink; undefined ones make dropUnlike rate the whole.
    VsTextQuality = VsPictureQuality = CQuality::UndefinedQuality;
    IsSeed |= other.IsSeed;
    RasterInfo->Add(*other.RasterInfo);
    WordFragments.AppendArray(other.WordFragments);
    Separators.AppendArray(other.Separators);
}

}
