#include "Platform/Document/Src/PageObjects/InvertedZones.h"

#include "Platform/Vantle/Registry.h"

#include <numeric>
#include <unordered_map>
#include <unordered_set>

// Light letters are holes in a dark piece of ink. So the holes of all pieces that may be a zone's ground are taken as
// ink, and words are made of it. A piece whose holes turn out to be mostly letters of good words makes a zone; the holes
// of a picture don't.

namespace Velmora::PageObjects {

namespace {

struct CArea {
    int Ground;                             // its piece of ink
    long long LightPixels = 0, Letters = 0; // in its holes, and in those that are letters
    int LetterCount = 0;
    int Zone = -1; // the zone that it makes or lies in
};

// Whether there is something of the outer rectangle on all sides.
bool isInside(const CSRect& rect, const CSRect& outer)
{
    return outer.left < rect.left && rect.right < outer.right && outer.top < rect.top && rect.bottom < outer.bottom;
}

class CZonesFinder {
public:
    CZonesFinder(const CPage& page, const CPageInk& ink) : page(page), ink(ink) {}
    CInvertedInk Find();

private:
    void findAreas();
    void findLightInk();
    void countLetters(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words);
    void makeZones();
    Vtl::CPtr<Image::IRegion> createRegion(const CArea& area) const;
    void dropRejectedInk();
    void markGrounds();
    const CSRect& rectOf(const CArea& area) const { return ink.Pieces.Pieces[area.Ground].Rect; }
    bool isInZone(const CRasterComponent* component) const { return areas[areaOf.at(component)].Zone >= 0; }

    const CPage& page;
    const CPageInk& ink;
    Vtl::CArray<CArea> areas;
    std::unordered_map<const CRasterComponent*, int> areaOf; // light components
    CInvertedInk found;
};

CInvertedInk CZonesFinder::Find()
{
    found.IsGround.SetSize(ink.Pieces.Pieces.Size());
    findAreas();
    if (areas.empty())
        return std::move(found);

    findLightInk();
    found.Words = FindWords(page, CComponents(found.Components.begin(), found.Components.end()));
    countLetters(found.Words.Horizontal);
    countLetters(found.Words.Vertical);
    makeZones();
    dropRejectedInk();
    markGrounds();
    return std::move(found);
}

void CZonesFinder::findAreas()
{
    for (int i = 0; i < ink.Pieces.Pieces.Size(); ++i) {
        const CInkPiece& piece = ink.Pieces.Pieces[i];
        const int width = piece.Rect.Width(), height = piece.Rect.Height();
        if (width >= 20 * page.Point() && height >= 6 * page.Point() && piece.HoleCount >= 3 &&
            2LL * piece.Pixels >= width * height)
            areas.push_back({i});
    }
}

void CZonesFinder::findLightInk()
{
    Vtl::CArray<int> areaOfGround(ink.Pieces.Pieces.size(), -1);
    CSRect aroundAll;
    for (int i = 0; i < areas.Size(); ++i) {
        areaOfGround[areas[i].Ground] = i;
        aroundAll |= rectOf(areas[i]);
    }
    // What is light lies in the piece that is on the left of its first run.
    const auto findArea = [&](const CInkPiece& light, const CInkRows& rows) {
        const int x = rows[light.FirstRun].start;
        const int area = x == aroundAll.left ? -1 : areaOfGround[ink.PieceAt(x - 1, light.Rect.top)];
        return area >= 0 && isInside(light.Rect, rectOf(areas[area])) ? area : -1;
    };

    const CInkRows white = GetWhite(ink.Rows, aroundAll);
    const CInkPieces holes = FindWhitePieces(white);
    Vtl::CArray<bool> isLight;
    for (const CInkPiece& hole : holes.Pieces)
        isLight.push_back(findArea(hole, white) >= 0);
    CInkRows light = SelectRuns(white, [&](int run) { return isLight[holes.OfRun[run]]; });

    const CInkPieces pieces = FindPieces(light);
    found.Ink = ShareOut(std::move(light), pieces, found.Components);
    MeasureOwners(found.Ink);
    for (int i = 0; i < pieces.Pieces.Size(); ++i) {
        const int area = findArea(pieces.Pieces[i], found.Ink.Rows);
        found.Components[i]->IsInverted = true;
        areaOf[found.Components[i]] = area;
        areas[area].LightPixels += found.Components[i]->BlackPixels;
    }
}

void CZonesFinder::countLetters(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words)
{
    for (const auto& word : words) {
        if (word->TextQuality < 768)
            continue;
        for (const auto& letter : word->RasterInfo->Components) {
            CArea& area = areas[areaOf.at(letter)];
            ++area.LetterCount;
            area.Letters += letter->BlackPixels;
        }
    }
}

// From the largest area to the smallest; what lies in a zone makes no other one.
void CZonesFinder::makeZones()
{
    const auto getSize = [this](int area) { return rectOf(areas[area]).Width() * rectOf(areas[area]).Height(); };
    Vtl::CArray<int> order(areas.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), getSize);
    for (const int i : order) {
        CArea& area = areas[i];
        const CSRect& rect = rectOf(area);
        for (int zone = 0; zone < found.Zones.Size() && area.Zone < 0; ++zone)
            if ((rect & found.Zones[zone]->GetRect()) == rect)
                area.Zone = zone;
        if (area.Zone >= 0 || area.LetterCount < 3 || 2 * area.Letters < area.LightPixels)
            continue;
        const Vtl::CPtr<Image::IRegion> region = createRegion(area);
        if (region->IsEmpty())
            continue;
        area.Zone = found.Zones.Size();
        const Vtl::CPtr<CInvertedZone> zone(new CInvertedZone(CSRect(region->GetBoundingRect())));
        zone->Quality = QualityOfRatio(area.Letters, area.LightPixels);
        if (!region->IsRectangle())
            zone->OwnRegion = region;
        found.Zones.push_back(zone);
    }
}

// The ground with its holes filled, or its rectangle when that is about the same; without the pixels of earlier zones.
Vtl::CPtr<Image::IRegion> CZonesFinder::createRegion(const CArea& area) const
{
    const CSRect& rect = rectOf(area);
    const CInkRows ground = SelectRuns(ink.Rows, [&](int run) { return ink.Pieces.OfRun[run] == area.Ground; });
    const CInkRows white = GetWhite(ground, rect);
    const CInkPieces pieces = FindWhitePieces(white);
    const CInkRows outside =
        SelectRuns(white, [&](int run) { return !isInside(pieces.Pieces[pieces.OfRun[run]].Rect, rect); });

    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRows(GetWhite(outside, rect).Row(rect.top), rect.Height(), {0, rect.top});
    if (16 * region->GetArea() >= 15LL * rect.Width() * rect.Height())
        region->SetRect(rect);
    for (const auto& earlier : found.Zones)
        region->Subtract(*earlier->GetRegion());
    return region;
}

void CZonesFinder::dropRejectedInk()
{
    const auto isRejected = [this](const Vtl::CPtr<CWordFragment>& word) {
        return !std::ranges::all_of(
            word->RasterInfo->Components, [this](const auto& component) { return isInZone(component); });
    };
    std::erase_if(found.Words.Horizontal, isRejected);
    std::erase_if(found.Words.Vertical, isRejected);

    CInkRows kept = SelectRuns(found.Ink.Rows, [this](int run) { return isInZone(found.Ink.Owners[run]); });
    found.Ink.Rows = std::move(kept);
    std::erase_if(found.Ink.Owners, [this](const auto* owner) { return owner && !isInZone(owner); });
    std::erase_if(found.Components, [this](const auto& component) { return !isInZone(component); });
}

// A zone's ground is its dark piece, and what shows through its letters, as in an o.
void CZonesFinder::markGrounds()
{
    std::unordered_set<const CRasterComponent*> letters;
    for (const auto* const words : {&found.Words.Horizontal, &found.Words.Vertical})
        for (const auto& word : *words)
            if (word->TextQuality >= 512)
                letters.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());

    for (const CArea& area : areas)
        found.IsGround[area.Ground] = area.Zone >= 0;
    for (int i = 0; i < ink.Pieces.Pieces.Size(); ++i) {
        const int x = ink.Rows[ink.Pieces.Pieces[i].FirstRun].start, y = ink.Pieces.Pieces[i].Rect.top;
        const int around = x == 0 ? -1 : found.Ink.Rows.FindRun(y, x - 1, x);
        if (around >= 0 && letters.contains(found.Ink.Owners[around]))
            found.IsGround[i] = true;
    }
}

}

CInvertedInk FindInvertedInk(const CPage& page, const CPageInk& ink)
{
    return CZonesFinder(page, ink).Find();
}

}
