/*
 * Turns single drawn components and source pictures into incuts of a text column. Both kinds are
 * sifted by a few tests, fitted into the column by FitIncut, and then adjusted to what stands
 * around them. A component gets a region that follows its ink where lines run beside it, and is
 * dropped if it holds too much text. A picture keeps a rectangle, which is trimmed back from the
 * words of the text layer. Where an incut has a region, the text is measured in it and not in the
 * rectangle, so the outline must be made first.
 */
#include "TextColumns/Incuts/ObjectIncuts.h"

#include "TextColumns/Incuts/IncutFitting.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Pieces of ink

// The rows of the incut in which lines reach into the rectangle around the component, with a pixel more on both sides.
CSInterval findRowsOfLines(const CIncutSearch& search, const CRasterComponent& component, const CSRect& incut)
{
    // Stays empty if no line meets the component's rectangle; followOutline then leaves the incut
    // a plain rectangle without a region.
    CSInterval rows;
    for (const CLineDocumentModelObject* line : CollectObjectsInRect(search.Lines, component.GetRect()))
        rows = GetHull(rows, GetIntersection({incut.top - 1, incut.bottom + 1}, GetRows(line->GetRect())));
    return rows;
}

// In these rows, all that lies on the text's side of the ink.
CRegionPtr createRegionBesideInk(
    const CExtendedRleImage& image, const CRasterComponent& component, CSInterval rows, bool isTextOnRight)
{
    const auto reader = QueryRleImageReader(*image.GetImage());
    Vtl::CArray<Vtl::CRect> strips;
    // The rows may reach a pixel beyond the incut, so they are clipped to the image before its
    // lines are read.
    for (int y = std::max(+rows.start, 0); y < std::min(+rows.end, image.GetImage()->GetHeight()); ++y) {
        // A row without ink of this component keeps this full width, and so is taken from the
        // incut as far as the component's right edge.
        Vtl::CRect strip{0, y, component.GetRect().right + 1, y + 1};
        const CRasterComponent* const* owner = image.GetData().GetLine(y);
        // The owners hold one entry for each run, so both pointers must advance together, even
        // over runs of other components.
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run, ++owner) {
            if (*owner != &component)
                continue;
            // With text on the left the component's first run decides; with text on the right the
            // last one does, so strip.left moves on with each run. A first run that starts at 120
            // gives a strip that ends at 119, which leaves one pixel of white before the ink.
            if (!isTextOnRight) {
                strip.right = run->start - 1;
                break;
            }
            strip.left = run->end + 1;
        }
        strips.Add(strip);
    }
    return Image::CreateRegionFromRects(strips);
}

// Takes the incut back to the ink where lines run beside it, but not behind what touches the rest of it.
void followOutline(const CIncutSearch& search, const CRasterComponent& component, CTextColumnIncut& incut)
{
    const CSInterval rows = findRowsOfLines(search, component, incut.Rect);
    if (rows.IsEmpty())
        return;
    const CRegionPtr region = Image::CreateRegion(incut.Rect);
    region->Subtract(*createRegionBesideInk(*search.Content.DrawnExtendedImage, component, rows, incut.IsLeft()));

    // A copy, because incut.Rect grows below while the outer edge must stay that of the fitted
    // incut.
    const CSRect fitted = incut.Rect;
    // The rectangle and the region both grow as objects are added, so an object can be touched
    // through one taken in before it.
    const auto isTouched = [&](const CShapedObject& object) {
        return Intersects(object.GetRect(), incut.Rect) && RegionIntersects(*region, object);
    };
    // Fills everything from the outer edge to the object's far side, so that no hole is left
    // behind it: in a left incut that starts at 100, an object from 250 to 300 adds 100 to 300.
    const auto addUpToEdge = [&](const CSRect& rect) {
        const CSRect place = incut.IsLeft() ? CSRect(fitted.left, rect.top, rect.right, rect.bottom)
                                            : CSRect(rect.left, rect.top, fitted.right, rect.bottom);
        region->UniteWithRect(place);
        incut.Rect |= place;
    };
    for (const auto& fragment : search.Leftovers) {
        if (!isTouched(*fragment))
            continue;
        if (fragment->HasShape()) {
            region->UniteWith(*fragment->OwnRegion);
            incut.Rect |= fragment->GetRect();
        } else {
            addUpToEdge(fragment->GetRect());
        }
    }
    // Only separators wholly inside the fitted rectangle are taken in, so a long rule can't
    // stretch the incut.
    for (const auto* separator : CollectObjectsInRect(*search.Content.BlackSeparators[true], fitted)) {
        if (Contains(fitted, separator->GetRect()) && isTouched(*separator))
            addUpToEdge(separator->GetRect());
    }
    incut.Region = region;
}

bool holdsText(const CIncutSearch& search, const CTextColumnIncut& incut)
{
    constexpr CQuality minTextQuality{768};
    constexpr int partsPerTextPart = 32, maxLetters = 64;
    long long textArea = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, incut.Rect)) {
        if (word->TextQuality >= minTextQuality &&
            (incut.Region ? RegionIntersects(*incut.Region, *word) : Intersects(*word, incut.Rect)))
            textArea += GetArea(word->GetRect());
    }
    const long long area = incut.Region ? incut.Region->GetArea() : GetArea(incut.Rect);
    return textArea >= std::min(area / partsPerTextPart, 1LL * maxLetters * search.LineHeight * search.LineHeight);
}

// Pictures of the source document

bool isPicture(const CWordFragment& fragment)
{
    return fragment.TextQuality <= CQuality::WorstQuality && fragment.XInfo != nullptr &&
           fragment.XInfo->Items.Size() == 1 &&
           dynamic_cast<const CXRasterImageObjectInfo*>(&*fragment.XInfo->Items[0]) != nullptr;
}

// Both take as little from the incut as they can, and answer whether anything useful is left of it.

// For pages with their own text, whose places are exact.
bool cutOffText(const CSRect& text, CTextColumnIncut& incut)
{
    CSRect& rect = incut.Rect;
    // Only a word that crosses the border of the incut forces a cut; nested rectangles are left as
    // they are.
    if (!Intersects(text, rect) || Contains(rect, text) || Contains(text, rect))
        return true;
    const bool isInRows = Contains(GetRows(rect), GetRows(text));
    const bool isBehind = incut.IsLeft() == (text.left < rect.left); // between the picture and the edge of the column
    if (isBehind && isInRows)
        return false;
    // The top or the bottom gives way if the word lies behind, within the columns, or overlaps a
    // corner more in width than in height; otherwise a side does. In a left incut of 0 to 300 by
    // 100 to 500, a word at 280 to 600 by 200 to 230 moves the right edge to 280.
    if (isBehind || Contains(GetColumns(rect), GetColumns(text)) ||
        (!isInRows && GetHorzOverlap(text, rect) >= GetVertOverlap(text, rect)))
        (text.top < rect.top ? rect.top : rect.bottom) = text.top < rect.top ? text.bottom : text.top;
    else
        (text.left < rect.left ? rect.left : rect.right) = text.left < rect.left ? text.right : text.left;
    return !rect.IsEmpty();
}

// Unlike in cutOffText, a word wholly inside cuts the incut as well. If the rows of one contain
// those of the other, the side towards the text moves back past the word, otherwise the top or the
// bottom does.
bool cutOffTextWithMargin(const CSRect& text, int margin, CTextColumnIncut& incut)
{
    CSRect& rect = incut.Rect;
    if (!Intersects(text, rect))
        return true;
    if (Contains(GetRows(rect), GetRows(text)) || Contains(GetRows(text), GetRows(rect))) {
        rect = incut.IsLeft() ? CSRect(rect.left, rect.top, text.left - margin, rect.bottom)
                              : CSRect(text.right + margin, rect.top, rect.right, rect.bottom);
    } else {
        rect = text.top < rect.top ? CSRect(rect.left, text.bottom + margin, rect.right, rect.bottom)
                                   : CSRect(rect.left, rect.top, rect.right, text.top - margin);
    }
    return !rect.IsEmpty() && !Intersects(text, rect);
}

bool cutFreeOfText(const CIncutSearch& search, CTextColumnIncut& incut)
{
    const bool isExact = search.Context.IsSourceText();
    const int margin = PointsToPixelsRational({3, 2}, search.Content.GetResolution());
    const CSRect fitted = incut.Rect;
    for (const auto& words : search.Content.TextLayerFragments) {
        // The words are collected before the cuts shrink the rectangle, so both functions test
        // each word again and pass over those it no longer meets.
        for (const CWordFragment* word : CollectObjectsInRect(*words, incut.Rect)) {
            if (!(isExact ? cutOffText(word->GetRect(), incut) : cutOffTextWithMargin(word->GetRect(), margin, incut)))
                return false;
        }
    }
    // With exact places more than four fifths of the fitted rectangle must remain: of 100000
    // pixels, 80000 are too few. With a margin there is no such limit.
    return !isExact || 10 * GetArea(fitted & incut.Rect) > 8 * GetArea(fitted);
}

}

CTextColumnIncuts FindComponentIncuts(const CIncutSearch& search)
{
    // The shorter side counts: if 10 points are 42 pixels and a line is 50 high, it must be at
    // least 300.
    const int minSize = 6 * std::max(search.PointsToPixels(10), search.LineHeight);
    CTextColumnIncuts incuts;
    for (const CRasterComponent* component : CollectObjectsInRect(*search.Content.DrawnComponents, search.Rect)) {
        const CSRect& rect = component->GetRect();
        if (std::min(rect.Width(), rect.Height()) < minSize || !search.Area.ContainsRect(rect) ||
            LiesInText(search, rect))
            continue;
        auto incut = FitIncut(search, ISK_RasterComponents, rect);
        if (!incut)
            continue;
        followOutline(search, *component, *incut);
        if (holdsText(search, *incut))
            continue;
        incut->IsSingleObject = true;
        incuts.Add(*incut);
    }
    return incuts;
}

CTextColumnIncuts FindPictureIncuts(const CIncutSearch& search, const Vtl::CArray<CSRect>& groups)
{
    CTextColumnIncuts incuts;
    Vtl::CArray<const CWordFragment*> fragments;
    search.Words.GetMap().GetObjectsInRects(groups, fragments);
    for (const CWordFragment* fragment : fragments) {
        if (!isPicture(*fragment) || LiesInText(search, fragment->GetRect()))
            continue;
        auto incut = FitIncut(search, ISK_PictureFragments, fragment->GetRect());
        if (!incut || !cutFreeOfText(search, *incut))
            continue;
        incut->IsSingleObject = true;
        incut->Object = fragment;
        incuts.Add(*incut);
    }
    return incuts;
}

}
