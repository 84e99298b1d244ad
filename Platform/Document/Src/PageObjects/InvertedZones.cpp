#include "Platform/Document/Src/PageObjects/InvertedZones.h"

#include "Platform/Document/Src/PageObjects/GroundTones.h"
#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Objects/RectangularAreasMap.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Inc/Axes.h"

#include <numeric>
#include <unordered_map>
#include <unordered_set>

// Light letters are holes in a dark piece of ink. So the holes of all pieces that may be a zone's ground are taken as
// ink, and words are made of it. A piece whose holes turn out to be mostly letters of good words makes a zone, and so
// does a solid part of a piece that is thin elsewhere. The holes of a picture don't, but where text stands on it, the
// text's own place does.

namespace Velmora::PageObjects {

namespace {

// Whether a stroke bends, as in most letters. What dark letters enclose, or leave between them where they touch, is
// simple.
bool isBent(const CRasterComponent& stroke)
{
    const CSRect& rect = stroke.GetRect();
    return 5 * stroke.HorzRuns > 6 * rect.Height() || 5 * stroke.VertRuns > 6 * rect.Width();
}

struct CArea {
    int Ground; // its piece of ink
    CSRect Rect;
    CInkRows Shape = {}; // of a solid part of the piece, from the top of Rect; empty: the area is the whole piece
    long long LightPixels = 0, Letters = 0; // in its holes, and in those that are letters
    int LightCount = 0, LetterCount = 0, BentCount = 0;
    int Zone = -1; // the zone that it makes or lies in

    bool IsPart() const { return Shape.Height() > 0; }
    bool IsText() const
    {
        // Photographs have solid parts, too.
        return LetterCount >= 3 && (IsPart() ? 4 * Letters >= 3 * LightPixels && 4 * LetterCount >= 3 * LightCount
                                             : 2 * Letters >= LightPixels);
    }
};

// Whether there is something of the outer rectangle on all sides.
bool isInside(const CSRect& rect, const CSRect& outer)
{
    return outer.left < rect.left && rect.right < outer.right && outer.top < rect.top && rect.bottom < outer.bottom;
}

// Whether so many of its pixels fill the rectangle, but for a rough edge.
bool isAboutAll(long long pixels, const CSRect& rect)
{
    return 16 * pixels >= 15LL * rect.Width() * rect.Height();
}

// Whether it is a dark word whose letters touch. Its outline is ragged, as hardly that of any ground.
bool isWord(const CArea& area, const Image::IRegion& ground)
{
    constexpr int leastLetters = 6;
    const bool isRagged = 20 * ground.GetArea() < 17LL * area.Rect.Width() * area.Rect.Height();
    return isRagged && (area.LetterCount < leastLetters || 2 * area.BentCount < area.LetterCount);
}

CSPoint middleOf(const CSRect& rect)
{
    return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
}

bool isHoleOf(const CSRect& hole, const CArea& area)
{
    const CSPoint middle = middleOf(hole);
    return isInside(hole, area.Rect) &&
           (!area.IsPart() || area.Shape.FindRun(middle.y - area.Rect.top, middle.x, middle.x + 1) >= 0);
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
    const Vtl::CRect around{rect.left - height, rect.top - height, rect.right + height, rect.bottom + height};
    return {CSRect(around), height};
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
    const CSPoint middle = middleOf(rect);
    return outer.left <= middle.x && middle.x < outer.right && outer.top <= middle.y && middle.y < outer.bottom;
}

using CLetters = std::unordered_set<const CRasterComponent*>;

void addLetters(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words, CLetters& letters)
{
    for (const auto& word : words)
        if (IsWord(*word))
            letters.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());
}

// What lies in a place.
struct CLightInk {
    Vtl::CArray<const CRasterComponent*> Components;
    int LetterCount = 0, BentCount = 0;
    long long Pixels = 0, LetterPixels = 0;

    // Hardly anything but letters. Where they are many, there may be more.
    bool IsText() const
    {
        return LetterCount > 0 && 2 * BentCount >= LetterCount && 100 * LetterPixels >= (AreMany() ? 60 : 95) * Pixels;
    }
    // Many small pieces that are no letters, as in a photograph.
    bool HasSpecks() const { return !AreMany() && 4 * LetterCount < 3 * Components.Size(); }
    bool AreMany() const { return LetterCount >= 150; }
};

CLightInk measure(const CRectangularAreasMapBody& lightInk, const CLetters& letters, const CSRect& rect)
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
            inside.BentCount += isBent(*component);
            inside.LetterPixels += component->BlackPixels;
        }
    }
    return inside;
}

// The chosen runs with their holes filled; nothing outside the rectangle, which is around them.
template<class TPredicate>
CInkRows fillHoles(const CInkRows& ink, const CSRect& rect, const TPredicate& isChosen)
{
    const CInkRows white = GetWhite(SelectRuns(ink, rect.top, rect.bottom, isChosen), rect);
    const CInkPieces pieces = FindWhitePieces(white);
    const CInkRows outside =
        SelectRuns(white, [&](int run) { return !isInside(pieces.Pieces[pieces.OfRun[run]].Rect, rect); });
    return GetWhite(outside, rect);
}

class CZonesFinder {
public:
    CZonesFinder(const CPage& page, const CPageInk& ink) : page(page), ink(ink) {}
    CInvertedInk Find();

private:
    void findAreas();
    void addSolidParts(int ground);
    void findLightInk();
    void countLetters(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words);
    void makeZones();
    bool isDarkPage(const CArea& area) const;
    bool isPhotograph(const CArea& area) const;
    void makeZonesOfText();
    void makeEmptyZones();
    void addZone(const Vtl::CPtr<Image::IRegion>& region, long long letters, long long lightPixels);
    Vtl::CPtr<Image::IRegion> createRegion(const CArea& area) const;
    void dropRejectedInk();
    void markGrounds();
    bool isInZone(const CRasterComponent* component) const
    {
        return areas[areaOf.at(component)].Zone >= 0 || textOnPictures.contains(component);
    }
    bool isLargeEnough(const CSRect& rect) const
    {
        return rect.Width() >= 20 * page.Point() && rect.Height() >= 6 * page.Point();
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
    CPage lightPage = page;
    lightPage.IsLightInk = true;
    found.Words = FindWords(lightPage, CComponents(found.Components.begin(), found.Components.end()));
    countLetters(found.Words.Horizontal);
    countLetters(found.Words.Vertical);
    makeZones();
    makeZonesOfText();
    dropRejectedInk();
    markGrounds();
    makeEmptyZones();
    return std::move(found);
}

void CZonesFinder::findAreas()
{
    for (int i = 0; i < ink.Pieces.Pieces.Size(); ++i) {
        const CInkPiece& piece = ink.Pieces.Pieces[i];
        if (!isLargeEnough(piece.Rect) || piece.HoleCount < 3)
            continue;
        if (2LL * piece.Pixels >= piece.Rect.Width() * piece.Rect.Height())
            areas.push_back({i, piece.Rect});
        else
            addSolidParts(i);
    }
}

// The rules of a table hang together with the ground of its header. So small squares are taken that the piece covers by
// half or more, which a rule doesn't, and those that lie together are looked at like a piece.
void CZonesFinder::addSolidParts(int ground)
{
    const CSRect& rect = ink.Pieces.Pieces[ground].Rect;
    const int side = std::max(static_cast<int>(4 * page.Point()), 1);
    Vtl::CArray<int> covered((rect.Width() + side - 1) / side);
    CInkRows squares(covered.Size());
    for (int y = rect.top; y < rect.bottom; ++y) {
        for (int run = ink.Rows.RowStart(y); run < ink.Rows.RowStart(y + 1) - 1; ++run) {
            if (ink.Pieces.OfRun[run] != ground)
                continue;
            const int end = ink.Rows[run].end - rect.left;
            for (int x = ink.Rows[run].start - rect.left, next; x < end; x = next) {
                next = std::min(x - x % side + side, end);
                covered[x / side] += next - x;
            }
        }
        if ((y + 1 - rect.top) % side != 0 && y + 1 < rect.bottom)
            continue;
        const auto isSolid = [&](int pixels) { return 2 * pixels >= side * side; };
        for (auto start = std::ranges::find_if(covered, isSolid); start != covered.end();) {
            const auto end = std::find_if_not(start, covered.end(), isSolid);
            squares.AddRun({static_cast<int>(start - covered.begin()), static_cast<int>(end - covered.begin())});
            start = std::find_if(end, covered.end(), isSolid);
        }
        squares.CloseRow();
        std::ranges::fill(covered, 0);
    }
    const CInkPieces parts = FindPieces(squares);
    for (int i = 0; i < parts.Pieces.Size(); ++i) {
        const CSRect& place = parts.Pieces[i].Rect;
        const Vtl::CRect partPlace{rect.left + place.left * side, rect.top + place.top * side,
            rect.left + place.right * side, rect.top + place.bottom * side};
        const CSRect partRect = rect & CSRect(partPlace);
        if (!isLargeEnough(partRect) || 2 * parts.Pieces[i].Pixels < place.Width() * place.Height())
            continue;
        const CInkRows filled = fillHoles(squares, place, [&](int run) { return parts.OfRun[run] == i; });
        CInkRows shape(ink.Rows.Width());
        for (int y = 0; y < partRect.Height(); ++y) {
            const int row = place.top + y / side;
            for (int run = filled.RowStart(row); run < filled.RowStart(row + 1) - 1; ++run)
                shape.AddRun({rect.left + filled[run].start * side,
                    std::min<int>(rect.left + filled[run].end * side, rect.right)});
            shape.CloseRow();
        }
        areas.push_back({ground, partRect, std::move(shape)});
    }
}

void CZonesFinder::findLightInk()
{
    Vtl::CArray<int> firstAreaOf(ink.Pieces.Pieces.size(), -1); // by ground; its areas follow each other
    CSRect aroundAll;
    for (int i = areas.Size() - 1; i >= 0; --i) {
        firstAreaOf[areas[i].Ground] = i;
        aroundAll |= areas[i].Rect;
    }
    const CInkRows white = GetWhite(ink.Rows, aroundAll);
    const CInkPieces holes = FindWhitePieces(white);
    // A hole lies in the piece that is on the left of its first run.
    const auto findArea = [&](const CInkPiece& hole) {
        const int x = white[hole.FirstRun].start;
        const int ground = x == aroundAll.left ? -1 : ink.PieceAt(x - 1, hole.Rect.top);
        for (int i = ground < 0 ? -1 : firstAreaOf[ground]; i >= 0 && i < areas.Size() && areas[i].Ground == ground;
             ++i)
            if (isHoleOf(hole.Rect, areas[i]))
                return i;
        return -1;
    };
    // Where a tone is just dark enough to become black, grain leaves pinholes. They are smaller than any dot of an i.
    const double maxPinhole = page.Point() * page.Point() / 8;
    Vtl::CArray<int> areaOfHole;
    for (const CInkPiece& hole : holes.Pieces)
        areaOfHole.push_back(hole.Pixels <= maxPinhole ? -1 : findArea(hole));
    CInkRows light = SelectRuns(white, [&](int run) { return areaOfHole[holes.OfRun[run]] >= 0; });

    const CInkPieces pieces = FindPieces(light);
    found.Ink = ShareOut(std::move(light), pieces, found.Components);
    MeasureOwners(found.Ink);
    for (int i = 0; i < pieces.Pieces.Size(); ++i) {
        const int x = found.Ink.Rows[pieces.Pieces[i].FirstRun].start;
        const int area = areaOfHole[holes.OfRun[white.FindRun(pieces.Pieces[i].Rect.top, x, x + 1)]];
        found.Components[i]->IsInverted = true;
        areaOf[found.Components[i]] = area;
        ++areas[area].LightCount;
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
            area.BentCount += isBent(*letter);
            area.Letters += letter->BlackPixels;
        }
    }
}

// From the largest area to the smallest; what lies in a zone makes no other one.
void CZonesFinder::makeZones()
{
    const auto getSize = [this](int area) { return areas[area].Rect.Width() * areas[area].Rect.Height(); };
    Vtl::CArray<int> order(areas.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), getSize);
    std::vector<CSRect> zoneRects; // a table may have thousands of dark cells, each with areas of its own
    for (const int i : order) {
        CArea& area = areas[i];
        const auto around =
            std::ranges::find_if(zoneRects, [&rect = area.Rect](const CSRect& zone) { return (rect & zone) == rect; });
        if (around != zoneRects.end())
            area.Zone = static_cast<int>(around - zoneRects.begin());
        const bool isPage = isDarkPage(area);
        if (area.Zone >= 0 || !(area.IsText() || isPage) || isPhotograph(area))
            continue;
        const Vtl::CPtr<Image::IRegion> region = createRegion(area);
        if (region->IsEmpty() || (!isPage && isWord(area, *region)))
            continue;
        area.Zone = found.Zones.Size();
        addZone(region, area.Letters, area.LightPixels);
        zoneRects.push_back(found.Zones.back()->GetRect());
    }
}

// A page that is dark all over has its pictures among the light ink, too. Most pieces of that are still letters, as
// they never are in a picture that fills the page.
bool CZonesFinder::isDarkPage(const CArea& area) const
{
    constexpr int leastLetters = 100;
    const long long pageArea = static_cast<long long>(ink.Rows.Width()) * ink.Rows.Height();
    return !area.IsPart() && 4LL * area.Rect.Width() * area.Rect.Height() >= 3 * pageArea &&
           area.LetterCount >= leastLetters && 2 * area.LetterCount >= area.LightCount;
}

// On a photograph, too, hardly anything may be light but the letters. What is smaller is the cell of a table.
bool CZonesFinder::isPhotograph(const CArea& area) const
{
    constexpr int minSize = 48; // points
    return page.Gray && std::min(area.Rect.Width(), area.Rect.Height()) >= minSize * page.Point() &&
           IsPhotograph(page.Gray, ink, area.Ground, area.Rect);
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
    CLetters letters;
    addLetters(found.Words.Horizontal, letters);
    for (const auto& component : found.Components)
        if (!isInZone(component) && !areas[areaOf.at(component)].IsPart())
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
        if (inside.LetterCount < leastLetters || !inside.IsText() || inside.HasSpecks())
            continue;
        textOnPictures.insert(inside.Components.begin(), inside.Components.end());
        addZone(Image::CreateRegion(block.Rect & CSRect(0, 0, ink.Rows.Width(), ink.Rows.Height())),
            inside.LetterPixels, inside.Pixels);
    }
    // It is less sure to be text than print is. Who looks for pictures lets sure text decide.
    constexpr CQuality maxTextQuality(840);
    for (const auto* const words : {&found.Words.Horizontal, &found.Words.Vertical})
        for (const auto& word : *words)
            if (textOnPictures.contains(word->RasterInfo->Components[0]))
                word->TextQuality = std::min(word->TextQuality, maxTextQuality);
}

// The ground with its holes filled, or its rectangle when that is about the same; without the pixels of earlier zones.
Vtl::CPtr<Image::IRegion> CZonesFinder::createRegion(const CArea& area) const
{
    const CSRect& rect = area.Rect;
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    if (area.IsPart()) {
        region->SetRows(area.Shape.Row(0), rect.Height(), {0, rect.top});
    } else {
        const CInkRows filled =
            fillHoles(ink.Rows, rect, [&](int run) { return ink.Pieces.OfRun[run] == area.Ground; });
        region->SetRows(filled.Row(rect.top), rect.Height(), {0, rect.top});
    }
    if (isAboutAll(region->GetArea(), rect))
        region->SetRect(rect);
    for (const auto& earlier : found.Zones)
        if (!(rect & earlier->GetRect()).IsEmpty())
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

    KeepComponents(
        found.Ink, found.Components, [this](const CRasterComponent& component) { return isInZone(&component); });
}

// A zone's ground is its dark piece, and what shows through its letters, as in an o.
void CZonesFinder::markGrounds()
{
    CLetters letters;
    addLetters(found.Words.Horizontal, letters);
    addLetters(found.Words.Vertical, letters);

    for (const CArea& area : areas)
        found.IsGround[area.Ground] = area.Zone >= 0 && !area.IsPart();
    for (int i = 0; i < ink.Pieces.Pieces.Size(); ++i) {
        const int x = ink.Rows[ink.Pieces.Pieces[i].FirstRun].start, y = ink.Pieces.Pieces[i].Rect.top;
        const int around = x == 0 ? -1 : found.Ink.Rows.FindRun(y, x - 1, x);
        if (around >= 0 && letters.contains(found.Ink.Owners[around]))
            found.IsGround[i] = true;
    }
}

// The cells of a dark table header are zones of their own when white lines part them, and some may be empty. These are
// solid, and as high as a zone next to them or as wide as one above or below.
void CZonesFinder::makeEmptyZones()
{
    const int tolerance = static_cast<int>(page.Point()), maxGap = static_cast<int>(3 * page.Point());
    const auto continues = [=](const CSRect& rect, const CSRect& zone, bool isVertical) {
        const CSInterval along = GetExtentAlong(rect, isVertical), zoneAlong = GetExtentAlong(zone, isVertical);
        const CSInterval across = GetExtentAcross(rect, isVertical), zoneAcross = GetExtentAcross(zone, isVertical);
        return std::abs(across.start - zoneAcross.start) <= tolerance &&
               std::abs(across.end - zoneAcross.end) <= tolerance &&
               std::max(along.start, zoneAlong.start) - std::min(along.end, zoneAlong.end) <= maxGap;
    };
    Vtl::CArray<int> solidPieces;
    for (int i = 0; i < ink.Pieces.Pieces.Size(); ++i) {
        const CInkPiece& piece = ink.Pieces.Pieces[i];
        if (!found.IsGround[i] && isLargeEnough(piece.Rect) && isAboutAll(piece.Pixels, piece.Rect))
            solidPieces.push_back(i);
    }
    for (int i = 0; i < found.Zones.Size(); ++i) { // also those that are added here
        const CSRect zone = found.Zones[i]->GetRect();
        std::erase_if(solidPieces, [&](int piece) {
            const CSRect& rect = ink.Pieces.Pieces[piece].Rect;
            if (!(rect & zone).IsEmpty() || (!continues(rect, zone, false) && !continues(rect, zone, true)))
                return false;
            found.IsGround[piece] = true;
            found.Zones.push_back(Vtl::CPtr<CInvertedZone>(new CInvertedZone(rect)));
            found.Zones.back()->Quality = CQuality::BestQuality;
            return true;
        });
    }
}

}

CInvertedInk FindInvertedInk(const CPage& page, const CPageInk& ink)
{
    return CZonesFinder(page, ink).Find();
}

}
