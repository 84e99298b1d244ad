/*
 * Turns crowds of small components into CTextureArea objects. findRoughSquares counts specks on a
 * coarse grid and keeps the crowded squares as runs, FindPieces groups these runs, and
 * FindTextures drops small or sparse pieces and scales the others back to page pixels. Until that
 * last step all coordinates count squares, not pixels.
 */
#include "Platform/Document/Src/PageObjects/Textures.h"

#include "Platform/Document/Src/PageObjects/InkPieces.h"
#include "Platform/Vantle/Registry.h"

// The page is divided into squares. Those with many specks are drawn as the pixels of a small image, and each large and
// full piece of it is a texture.

namespace Velmora::PageObjects {

static constexpr int minSpecks = 9; // in a square
static constexpr int minSquares = 64;

static CInkRows findRoughSquares(const CPage& page, const CComponents& components, double side)
{
    const double maxSpeck = 1.5 * page.Point();
    // One square more than fits, so that a speck in the strip left over at the right or bottom has
    // a counter, too.
    const int width = static_cast<int>(page.BlackWhite->GetWidth() / side) + 1;
    const int height = static_cast<int>(page.BlackWhite->GetHeight() / side) + 1;
    Vtl::CArray<int> specks(width * height);
    for (const auto& component : components) {
        const CSRect& rect = component->GetRect();
        // A speck counts once, in the square of its top left corner, even if it reaches into the
        // next.
        if (std::max(rect.Width(), rect.Height()) <= maxSpeck)
            ++specks[static_cast<int>(rect.top / side) * width + static_cast<int>(rect.left / side)];
    }
    CInkRows squares(width);
    for (int y = 0; y < height; ++y) {
        // The square at end is known to fail, so the search goes on behind it: crowded squares 2
        // to 4 give the run {2, 5}, and x continues at 6.
        for (int x = 0, end = 0; x < width; x = end + 1) {
            for (end = x; end < width && specks[y * width + end] >= minSpecks; ++end) {
            }
            if (end > x)
                squares.AddRun({x, end});
        }
        // Empty rows are closed as well, or RowStart(y) would no longer belong to row y of the
        // grid.
        squares.CloseRow();
    }
    return squares;
}

Vtl::CArray<Vtl::CPtr<CTextureArea>> FindTextures(const CPage& page, const CComponents& components)
{
    const double side = 9 * page.Point();
    const CInkRows squares = findRoughSquares(page, components, side);
    const CInkPieces pieces = FindPieces(squares);
    const Vtl::CRect pageRect = Image::GetImageRect(*page.BlackWhite);
    Vtl::CArray<Vtl::CPtr<CTextureArea>> textures;
    for (int i = 0; i < pieces.Pieces.Size(); ++i) {
        const CInkPiece& piece = pieces.Pieces[i];
        // At least half of the bounding box must be filled: 64 squares pass in a box of 10 by 10,
        // but not in one of 12 by 12, which needs 72.
        if (piece.Pixels < minSquares || 2 * piece.Pixels < piece.Rect.Width() * piece.Rect.Height())
            continue;
        Vtl::CArray<Vtl::CRect> rects;
        // Runs of other pieces can lie in the same box, so OfRun decides. Neighbouring rows round
        // the same product for their common border, which leaves no gap between them.
        for (int y = piece.Rect.top; y < piece.Rect.bottom; ++y)
            for (int run = squares.RowStart(y); run < squares.RowStart(y + 1); ++run)
                if (pieces.OfRun[run] == i)
                    rects.push_back({static_cast<int>(squares[run].start * side), static_cast<int>(y * side),
                        static_cast<int>(squares[run].end * side), static_cast<int>((y + 1) * side)});
        const auto region = Image::CreateRegionFromRects(rects);
        // The last column and row of squares can stick out of the page.
        region->IntersectWithRect(pageRect);
        textures.push_back(new CTextureArea(CSRect(region->GetBoundingRect())));
        textures.back()->OwnRegion = region;
        textures.back()->Kind = 2;
    }
    return textures;
}

}
