#include "Platform/Document/Src/PageObjects/InvertedZones.h"

#include "Platform/Objects/RectangularAreasMap.h"
#include "Platform/Vantle/Registry.h"

#include <numeric>
#include <unordered_map>
#include <unordered_set>

// Light letters are holes in a dark piece of ink. So the holes of all pieces that may be a zone's ground are taken as
// ink, and words are made of it. A piece whose holes turn out to be mostly letters of good words makes a zone. The holes
// of a picture don't, but where text stands on it, the text's own place does.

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

// Words that stand together.
struct CTextBlock {
    CSRect Rect; // with a letter's height of space around them
    int LetterHeight;
};

CTextBlock makeBlock(const CWordFragment& word)
{
    const int height = word.GetKernelHeight();
    const CSRect& rect = word.GetRect();
    return {{rect.left - height, rect.top - height, rect.right + height, rect.bottom + height}, height};
}

// Unites the block with those that it connects.
void addBlock(CTextBlock block, Vtl::CArray<CTextBlock>& blocks)
{
    const auto isNear = [&](const CTextBlock& other) {
        return !(other.Rect & block.Rect).IsEmpty() && other.LetterHeight <= 2 * block.LetterHeight &&
               block.LetterHeight <= 2 * other.LetterHeight;
    };
    for (auto near = std::ranges::find_if(blocks, isNear); near != blocks.end();
         near = std::ranges::find_if(blocks, isNear)) {
        block.Rect |= near->Rect;
        blocks.erase(near);
    }
    blocks.push_back(block);
}

bool hasMiddleIn(const CSRect& rect, const CSRect& outer)
{
    const int x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
    return outer.left <= x && x < outer.right && outer.top <= y && y < outer.bottom;
}

// What lies in a place.
struct CLightInk {
    Vtl::CArray<const CRasterComponent*> Components;
    int LetterCount = 0;
    long long Pixels = 0, LetterPixels = 0;

    // Hardly anything but letters. Where they are many, there may be more.
    bool IsText() const { return 100 * LetterPixels >= (LetterCount < 150 ? 95 : 60) * Pixels; }
};

CLightInk measure(const CRectangularAreasMapBody& lightInk, const std::unordered_set<const CRasterComponent*>& letters,
    const CSRect& rect)
{
    CLightInk inside;
    Vtl::CArray<const CRasterComponent*> nearby;
    CRectangularAreasMap<const CRasterComponent>(lightInk).GetObjectsInRect(rect, nearby);
    for (const CRasterComponent* component : nearby) {
        if (!hasMiddleIn(component->GetRect(), rect))
            continue;
        inside.Components.push_back(component);
        inside.Pixels += component->BlackPixels;
        if (letters.contains(component)) {
            ++inside.LetterCount;
            inside.LetterPixels += component->BlackPixels;
        }
    }
    return inside;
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
    void makeZonesOfText();
    void addZone(const Vtl::CPtr<Image::IRegion>& region, long long letters, long long lightPixels);
    Vtl::CPtr<Image::IRegion> createRegion(const CArea& area) const;
    void dropRejectedInk();
    void markGrounds();
    const CSRect& rectOf(const CArea& area) const { return ink.Pieces.Pieces[area.Ground].Rect; }
    bool isInZone(const CRasterComponent* component) const
    {
        return areas[areaOf.at(component)].Zone >= 0 || textOnPictures.contains(component);
    }

    const CPage& page;
    const CPageInk& ink;
    Vtl::CArray<CArea> areas;
    std::unordered_map<const CRasterComponent*, int> areaOf; // light components
    std::unordered_set<const CRasterComponent*> textOnPictures;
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
    makeZonesOfText();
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
        addZone(region, area.Letters, area.LightPixels);
    }
}

void CZonesFinder::addZone(const Vtl::CPtr<Image::IRegion>& region, long long letters, long long lightPixels)
{
    const Vtl::CPtr<CInvertedZone> zone(new CInvertedZone(CSRect(region->GetBoundingRect())));
    zone->Quality = QualityOfRatio(letters, lightPixels);
    if (!region->IsRectangle())
        zone->OwnRegion = region;
    found.Zones.push_back(zone);
}

// From what makeZones left: blocks of words with hardly any other light ink around or between them.
void CZonesFinder::makeZonesOfText()
{
    constexpr int leastLetters = 8;
    CRectangularAreasMapBody lightInk;
    std::unordered_set<const CRasterComponent*> letters;
    for (const auto& word : found.Words.Horizontal)
        if (word->TextQuality >= 512)
            letters.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());
    for (const auto& component : found.Components)
        if (!isInZone(component))
            lightInk.AddObject(component);

    Vtl::CArray<CTextBlock> blocks;
    for (const auto& word : found.Words.Horizontal)
        if (word->TextQuality >= 768 && word->RasterInfo->Components.Size() >= 3 &&
            !isInZone(word->RasterInfo->Components[0])) {
            const CTextBlock block = makeBlock(*word);
            if (measure(lightInk, letters, block.Rect).IsText())
                addBlock(block, blocks);
        }
    for (const CTextBlock& block : blocks) {
        const CLightInk inside = measure(lightInk, letters, block.Rect);
        if (inside.LetterCount < leastLetters || !inside.IsText())
            continue;
        textOnPictures.insert(inside.Components.begin(), inside.Components.end());
        addZone(Image::CreateRegion(block.Rect & CSRect(0, 0, ink.Rows.Width(), ink.Rows.Height())),
            inside.LetterPixels, inside.Pixels);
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
