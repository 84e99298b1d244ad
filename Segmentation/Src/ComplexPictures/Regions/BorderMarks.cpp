/*
 * Decides whether a word fragment's ink is only a dark strip along the edge of the page. Has gives
 * a kept answer or asks isBorderMark, which rates the ink at one side after another until the
 * joined quality suffices. The rating compares two strips parallel to the side, the margin and the
 * zone behind it, row by row at the left and right, column by column at the top and bottom.
 */
#include "ComplexPictures/Regions/BorderMarks.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// The part of the page between two distances from its side.
CSRect getStrip(const CSRect& page, TSide side, int from, int to)
{
    const int edge = GetSideCoordinate(page, side);
    const CSInterval across =
        IsStartSide(side) ? CSInterval(edge + from, edge + to) : CSInterval(edge - to, edge - from);
    return MakeRect(GetExtentAlong(page, IsVerticalSide(side)), across, IsVerticalSide(side));
}

// How many of the rectangles each row (isVertical) or column of the strip runs through.
Vtl::CArray<int> getProfile(const Vtl::CArray<CSRect>& rects, const CSRect& strip, bool isVertical)
{
    CProfileBuilder profile(GetExtentAlong(strip, isVertical));
    for (const CSRect& rect : rects)
        profile.Add(GetExtentAlong(rect & strip, isVertical));
    return profile.Build();
}

// By how long its ink is for its thickness, where nothing lies further inside the page.
CQuality rateAtSide(const Image::IRegion& ink, const CSRect& page, TSide side, int marginWidth)
{
    const bool isVertical = IsVerticalSide(side);
    const CSRect margin = getStrip(page, side, 0, marginWidth);
    const Vtl::CArray<CSRect> rects = GetRegionSRects(ink);
    Vtl::CArray<int> marked = getProfile(rects, margin, isVertical);
    // On a page from 0 to 2000 the margin at the left is 0..200 and the strip behind it 200..600,
    // twice as wide.
    const Vtl::CArray<int> inner = getProfile(rects, getStrip(page, side, marginWidth, 3 * marginWidth), isVertical);
    const auto countMarked = [](const Vtl::CArray<int>& profile) {
        return profile.size() - std::ranges::count(profile, 0);
    };
    // More than twice as many marked rows as inner ones also means that some remain when the next
    // loop clears those with inner ink, so length can't be zero when it divides.
    if (countMarked(marked) <= 2 * countMarked(inner))
        return CQuality::WorstQuality;

    for (int i = 0; i < marked.Size(); ++i)
        if (inner[i] > 0)
            marked[i] = 0;
    const int start = GetExtentAlong(margin, isVertical).start;
    Vtl::CArray<CSRect> places;
    long long length = 0;
    for (const CSInterval& run : HistogramFindNonZeroRuns(marked, 0, marked.Size())) {
        places.Add(MakeRect({start + run.start, start + run.end}, GetExtentAcross(margin, isVertical), isVertical));
        length += run.Length();
    }
    const long long thickness = CreateRegionFromSRects(places)->GetAreaInRegion(ink) / length;
    // A run of 1000 rows with 200000 pixels is 200 thick, and its ratio of 5 falls inside the ramp
    // from 3 to 10.
    return CalculateAscendingQuality(length / thickness, 3LL, 10LL);
}

}

CBorderMarks::CBorderMarks(const Corvaine::IPageObjects& page) : page(page) {}

bool CBorderMarks::Has(const CWordFragment& word)
{
    if (page.IsSourceImageSynthetic() || !word.HasShape() || word.IsXPicture())
        return false;
    // Answers are kept by address, so a word must neither change nor die while this object is in
    // use.
    const auto [answer, isNew] = answers.try_emplace(&word);
    if (isNew)
        answer->second = isBorderMark(word);
    return answer->second;
}

bool CBorderMarks::isBorderMark(const CWordFragment& word) const
{
    constexpr CQuality minQuality(512);
    const CSRect& pageRect = page.GetContent()->GetPageRect();
    const int marginWidth = (pageRect.Width() + 5) / 10, marginHeight = (pageRect.Height() + 5) / 10;
    if (Contains(Inflated(pageRect, -marginWidth, -marginHeight), word.GetRect()))
        return false;
    CQuality quality = CQuality::WorstQuality;
    return std::ranges::any_of(AllSides, [&](TSide side) {
        quality =
            quality | rateAtSide(*word.OwnRegion, pageRect, side, IsVerticalSide(side) ? marginWidth : marginHeight);
        return quality >= minQuality;
    });
}

}
