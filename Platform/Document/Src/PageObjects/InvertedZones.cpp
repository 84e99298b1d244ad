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

class CZonesFinder {
public:
    CZonesFinder(const CPage& page, const CPageInk& ink) : page(page), ink(ink.Rows), connected(ink.Pieces) {}
    CInvertedInk Find();

private:
    void findAreas();
    void findLightInk();
    void countLetters(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words);
    void makeZones();
    Vtl::CPtr<Image::IRegion> createRegion(const CArea& area) const;
    void dropRejectedInk();
    void markGrounds();
    bool isInZone(const CRasterComponent* component) const { return areas[areaOf.at(component)].Zone >= 0; }

    const CPage& page;
    const CInkRows& ink;
    const CInkPieces& connected;
    Vtl::CArray<CArea> areas;
    std::unordered_map<const CRasterComponent*, int> areaOf; // light components
    CInvertedInk found;
};

CInvertedInk CZonesFinder::Find()
{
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
    for (int i = 0; i < connected.Pieces.Size(); ++i) {
        const CInkPiece& piece = connected.Pieces[i];
        const int width = piece.Rect.Width(), height = piece.Rect.Height();
        if (width >= 20 * page.Point() && height >= 6 * page.Point() && piece.HoleCount >= 3 &&
            2LL * piece.Pixels >= width * height)
            areas.push_back({i});
    }
}

void CZonesFinder::findLightInk()
{
    Vtl::CArray<int> areaOfPiece(connected.Pieces.size(), -1);
    for (int i = 0; i < areas.Size(); ++i)
        areaOfPiece[areas[i].Ground] = i;

    // A hole lies in the piece that is on the left of its first run.
    CSRect aroundAll;
    for (const CArea& area : areas)
        aroundAll |= connected.Pieces[area.Ground].Rect;
    const CInkRows white = GetWhite(ink, aroundAll);
    const CInkPieces holes = FindWhitePieces(white);
    Vtl::CArray<int> areaOfHole;
    areaOfHole.Reserve(holes.Pieces.Size());
    for (const CInkPiece& hole : holes.Pieces) {
        const int x = white[hole.FirstRun].start;
        const int piece = x == aroundAll.left ? -1 : connected.OfRun[ink.FindRun(hole.Rect.top, x - 1, x)];
        const CSRect around = piece < 0 ? CSRect() : connected.Pieces[piece].Rect;
        const bool isInside = around.left < hole.Rect.left && hole.Rect.right < around.right &&
                              around.top < hole.Rect.top && hole.Rect.bottom < around.bottom;
        areaOfHole.push_back(isInside ? areaOfPiece[piece] : -1);
    }

    CInkRows light(ink.Width());
    Vtl::CArray<int> areaOfRun;
    for (int y = 0; y < white.Height(); ++y) {
        for (int run = white.RowStart(y); run < white.RowStart(y + 1) - 1; ++run) {
            if (areaOfHole[holes.OfRun[run]] >= 0) {
                light.AddRun(white[run]);
                areaOfRun.push_back(areaOfHole[holes.OfRun[run]]);
            }
        }
        light.CloseRow();
        areaOfRun.push_back(-1);
    }

    const CInkPieces pieces = FindPieces(light);
    found.Ink = ShareOut(std::move(light), pieces, found.Components);
    MeasureOwners(found.Ink);
    for (int i = 0; i < pieces.Pieces.Size(); ++i) {
        const int area = areaOfRun[pieces.Pieces[i].FirstRun];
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
    const auto rectOf = [this](int area) { return connected.Pieces[areas[area].Ground].Rect; };
    Vtl::CArray<int> order(areas.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(
        order, std::greater(), [&](int area) { return rectOf(area).Width() * rectOf(area).Height(); });
    for (const int i : order) {
        CArea& area = areas[i];
        const CSRect rect = rectOf(i);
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
    const CSRect rect = connected.Pieces[area.Ground].Rect;
    CInkRows ground(rect.Width());
    for (int y = rect.top; y < rect.bottom; ++y) {
        for (int run = ink.RowStart(y); run < ink.RowStart(y + 1) - 1; ++run)
            if (connected.OfRun[run] == area.Ground)
                ground.AddRun({ink[run].start - rect.left, ink[run].end - rect.left});
        ground.CloseRow();
    }
    const CSRect all(0, 0, rect.Width(), rect.Height());
    const CInkRows white = GetWhite(ground, all);
    const CInkPieces pieces = FindWhitePieces(white);
    CInkRows outside(rect.Width());
    for (int y = 0; y < rect.Height(); ++y) {
        for (int run = white.RowStart(y); run < white.RowStart(y + 1) - 1; ++run) {
            const CSRect& piece = pieces.Pieces[pieces.OfRun[run]].Rect;
            if (piece.left == 0 || piece.top == 0 || piece.right == rect.Width() || piece.bottom == rect.Height())
                outside.AddRun(white[run]);
        }
        outside.CloseRow();
    }

    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRows(GetWhite(outside, all).Row(0), rect.Height(), {rect.left, rect.top});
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

    COwnedInk kept{CInkRows(ink.Width()), {}};
    for (int y = 0; y < found.Ink.Rows.Height(); ++y) {
        for (int run = found.Ink.Rows.RowStart(y); run < found.Ink.Rows.RowStart(y + 1) - 1; ++run) {
            if (isInZone(found.Ink.Owners[run])) {
                kept.Rows.AddRun(found.Ink.Rows[run]);
                kept.Owners.push_back(found.Ink.Owners[run]);
            }
        }
        kept.Rows.CloseRow();
        kept.Owners.push_back(nullptr);
    }
    found.Ink = std::move(kept);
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

    found.IsGround.SetSize(connected.Pieces.Size());
    for (const CArea& area : areas)
        found.IsGround[area.Ground] = area.Zone >= 0;
    for (int i = 0; i < connected.Pieces.Size(); ++i) {
        const int x = ink[connected.Pieces[i].FirstRun].start, y = connected.Pieces[i].Rect.top;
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
