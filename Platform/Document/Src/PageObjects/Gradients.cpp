#include "Platform/Document/Src/PageObjects/Gradients.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/ToneEdges.h"
#include "Platform/Vantle/Registry.h"

#include <array>
#include <climits>
#include <functional>

namespace Velmora::PageObjects {

namespace {

// The cells of a tinted table may have a wider gap between two of its columns. Their edges go on beyond it.
void joinAcrossGaps(Vtl::CArray<CToneEdge>& edges)
{
    constexpr int maxGap = 8, maxShift = 1, maxDifference = 8;
    const auto goOnIn = [](const CToneEdge& edge, const CToneEdge& next) {
        return edge.Rect.right < next.Rect.left && std::abs(next.Rect.top - edge.Rect.top) <= maxShift &&
               std::abs(next.Rect.bottom - edge.Rect.bottom) <= maxShift &&
               std::abs(next.Strength - edge.Strength) <= maxDifference &&
               std::abs(next.Change - edge.Change) <= maxDifference;
    };
    std::ranges::stable_sort(edges, {}, [](const CToneEdge& edge) { return edge.Rect.left; });
    for (auto edge = edges.begin(); edge != edges.end(); ++edge) {
        for (auto next = edge + 1; next != edges.end() && next->Rect.left <= edge->Rect.right + maxGap;) {
            if (goOnIn(*edge, *next)) {
                edge->Rect |= next->Rect;
                next = edges.erase(next);
            } else {
                ++next;
            }
        }
    }
}

// With the same tone on both sides, up to the grain.
bool isThinLine(const CToneEdge& edge)
{
    return std::abs(edge.Change) < 4;
}

// Whether a thin line between two columns leads across the edge, from row to row. Columns lie along x: on the turned
// page.
bool isCrossed(const CToneEdge& edge, const Vtl::CArray<CToneEdge>& columnEdges)
{
    constexpr int reach = 6;
    return std::ranges::any_of(columnEdges, [&](const CToneEdge& other) {
        const CSRect line = Transpose(other.Rect);
        return isThinLine(other) && edge.Rect.left + reach <= line.left && line.right + reach <= edge.Rect.right &&
               line.top + reach <= edge.Rect.top && edge.Rect.bottom + reach <= line.bottom;
    });
}

// Every other row of a table may be tinted faintly, as may its subtotals. These stripes part nothing: their edges, a
// line or two apart, are left out. Those of higher tinted boxes stay, and the light lines between tinted cells. So do
// all edges that thin lines cross: together they part cells, however high a row is.
void removeStripes(const Vtl::CArray<CToneEdge>& columnEdges, Vtl::CArray<CToneEdge>& edges)
{
    constexpr int maxChange = 45, maxHeight = 25;
    const auto isFaint = [](const CToneEdge& edge) { return !isThinLine(edge) && std::abs(edge.Change) < maxChange; };
    Vtl::CArray<CToneEdge> faint = edges;
    std::erase_if(faint, std::not_fn(isFaint));
    std::erase_if(edges, [&](const CToneEdge& edge) {
        const auto makesStripeWith = [&](const CToneEdge& other) {
            const int common = std::min(edge.Rect.right, other.Rect.right) - std::max(edge.Rect.left, other.Rect.left);
            return (edge.Change > 0) != (other.Change > 0) && std::abs(edge.Rect.top - other.Rect.top) <= maxHeight &&
                   2 * common >= std::min(edge.Rect.Width(), other.Rect.Width());
        };
        return isFaint(edge) && std::ranges::any_of(faint, makesStripeWith) && !isCrossed(edge, columnEdges);
    });
}

// A picture or a tinted box may run off the page. Where two of its edges reach the side of the image, and between them
// it is darker than beyond both, a third one joins them there. Like the others, these lie along x: on the turned page.
Vtl::CArray<CToneEdge> findEdgesAtSides(const CTones& tones, Vtl::CArray<CToneEdge> edges)
{
    constexpr int maxGap = 2, reach = 3;
    std::ranges::stable_sort(edges, {}, [](const CToneEdge& edge) { return edge.Rect.top; });
    Vtl::CArray<CToneEdge> found;
    for (const int side : {0, tones.Width - 1}) {
        const auto getTone = [&](int y) { return tones.Row(std::clamp(y, 0, tones.Height - 1))[side]; };
        const auto getToneAbove = [&](const CToneEdge& edge) { return getTone(edge.Rect.top - reach); };
        const auto getToneBelow = [&](const CToneEdge& edge) { return getTone(edge.Rect.bottom + reach - 1); };
        const CToneEdge* first = nullptr;
        for (const CToneEdge& edge : edges) {
            if (edge.Rect.left > side + maxGap || edge.Rect.right <= side - maxGap)
                continue;
            const int change = getToneBelow(edge) - getToneAbove(edge);
            if (first == nullptr) {
                if (change >= MinToneStep)
                    first = &edge;
            } else if (change <= -MinToneStep && std::abs(getToneBelow(edge) - getToneAbove(*first)) < MinToneStep) {
                const CSRect rect(first->Rect.top, side, edge.Rect.bottom, side + 1);
                if (rect.Width() >= MinToneEdgeLength)
                    found.push_back({rect, std::min(first->Strength, edge.Strength)});
                first = nullptr;
            }
        }
    }
    return found;
}

// How much of the place has nearly one tone: a tinted ground does, though text stands on it, a photograph doesn't.
double measureEvenness(const CTones& tones, const CSRect& place)
{
    constexpr int spread = 12;
    std::array<int, 256 + spread> counts{};
    for (int y = std::max<int>(place.top, 0); y < std::min<int>(place.bottom, tones.Height); ++y)
        for (int x = std::max<int>(place.left, 0); x < std::min<int>(place.right, tones.Width); ++x)
            ++counts[tones.Row(y)[x]];
    int all = 0, even = 0, most = 0;
    for (int tone = 0; tone < std::ssize(counts); ++tone) {
        all += counts[tone];
        even += counts[tone] - (tone >= spread ? counts[tone - spread] : 0);
        most = std::max(most, even);
    }
    return all > 0 ? static_cast<double>(most) / all : 1;
}

// Narrow white gaps between photographs, those above each other. On the turned page these are side by side.
Vtl::CArray<CSRect> findGapsBetweenPhotos(const CTones& tones, const Vtl::CArray<CToneEdge>& edges)
{
    constexpr int maxHeight = 11, minWidth = 72, stripHeight = 24, maxPaperTone = 32;
    const auto isWhite = [&](const CSRect& gap) {
        const unsigned char* const row = tones.Row((gap.top + gap.bottom) / 2);
        const auto white =
            std::count_if(row + gap.left, row + gap.right, [=](unsigned char tone) { return tone <= maxPaperTone; });
        return 10 * white >= 9 * gap.Width();
    };
    const auto isBetweenPhotos = [&](const CSRect& gap) {
        const CSRect above(gap.left, gap.top - stripHeight, gap.right, gap.top - 1);
        const CSRect below(gap.left, gap.bottom + 1, gap.right, gap.bottom + stripHeight);
        return measureEvenness(tones, above) + measureEvenness(tones, below) <= 0.85;
    };
    Vtl::CArray<CSRect> gaps;
    for (const auto& [above, aboveStrength, aboveChange] : edges) {
        for (const auto& [below, belowStrength, belowChange] : edges) {
            const CSRect gap(
                std::max(above.left, below.left), above.top, std::min(above.right, below.right), below.bottom);
            if (above.bottom < below.top && below.top <= above.bottom + maxHeight && gap.Width() >= minWidth &&
                isWhite(gap) && isBetweenPhotos(gap))
                gaps.push_back(gap);
        }
    }
    return gaps;
}

// Edges that go on beyond a narrow gap count as one side of a box. Those of photographs side by side would make a
// single box around both, and nothing could part them any more.
void removeEdgesAtGaps(const Vtl::CArray<CSRect>& gaps, Vtl::CArray<CToneEdge>& edges)
{
    constexpr int reach = 4;
    std::erase_if(edges, [&](const CToneEdge& edge) {
        return std::ranges::any_of(gaps, [&](const CSRect& gap) {
            return edge.Rect.left <= gap.right + reach && gap.left <= edge.Rect.right + reach &&
                   edge.Rect.top <= gap.bottom + reach && gap.top <= edge.Rect.bottom + reach;
        });
    });
}

int lengthOf(const Vtl::CRect& rect, bool isVertical)
{
    return isVertical ? rect.Height() : rect.Width();
}

// Whether objects that count cover half of the edge, each widened by the margin.
template<class T, class TPredicate>
bool isCovered(const CGradientSeparator& edge, const CRectangularObjectsContainer<T>& objects, int margin,
    const TPredicate& counts)
{
    const auto widen = [margin](Vtl::CRect rect) {
        rect.InflateRect(margin, margin);
        return rect;
    };
    Vtl::CArray<const T*> nearby;
    objects.GetMap().GetObjectsInRect(CSRect(widen(edge.GetRect())), nearby);
    int length = 0;
    for (const T* const object : nearby)
        if (counts(*object))
            length += lengthOf(widen(object->GetRect()) & edge.GetRect(), edge.IsVertical);
    return 2 * length >= lengthOf(edge.GetRect(), edge.IsVertical);
}

bool isMadeByPrint(const CGradientSeparator& edge, const CPage& page, const CPageContent& content)
{
    const auto isAny = [](const CBlackSeparator&) { return true; };
    const int margin = static_cast<int>(2 * page.Point());
    return isCovered(edge, *content.BlackSeparators[edge.IsVertical], margin, isAny) ||
           isCovered(edge, *content.WordFragments, margin, IsText) ||
           isCovered(edge, *content.VertWordFragments, margin, IsText);
}

}

Vtl::CArray<Vtl::CPtr<CGradientSeparator>> FindGradients(const CPage& page, const CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CGradientSeparator>> gradients;
    const auto converter =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    const CTones tones = ReadTones(page.Gray ? page.Gray : page.BlackWhite, converter);
    if (tones.Pixels.empty()) // a few rows of ink make none of the small page
        return gradients;
    const CTones turnedTones = tones.Transpose();
    Vtl::CArray<CToneEdge> edges[2] = {FindToneEdges(tones), FindToneEdges(turnedTones)};
    for (Vtl::CArray<CToneEdge>& some : edges)
        joinAcrossGaps(some);
    if (!page.Gray) {
        constexpr int minStrength = 128; // lines of text and patterns of dots have weaker edges
        for (Vtl::CArray<CToneEdge>& some : edges)
            std::erase_if(some, [](const CToneEdge& edge) { return edge.Strength < minStrength; });
    }
    const Vtl::CArray<CToneEdge> edgesAtSides[2] = {
        findEdgesAtSides(turnedTones, edges[true]), findEdgesAtSides(tones, edges[false])};
    removeStripes(edges[true], edges[false]);
    if (page.Gray) {
        Vtl::CArray<CSRect> gaps = findGapsBetweenPhotos(turnedTones, edges[true]);
        std::ranges::transform(gaps, gaps.begin(), [](const CSRect& gap) { return Transpose(gap); });
        removeEdgesAtGaps(gaps, edges[false]);
    }
    for (const bool isVertical : {false, true}) {
        edges[isVertical].AppendArray(edgesAtSides[isVertical]);
        for (const CToneEdge& edge : edges[isVertical]) {
            Vtl::CRect rect = isVertical ? Transpose(edge.Rect) : edge.Rect;
            converter->ConvertBackward(rect);
            const Vtl::CPtr<CGradientSeparator> gradient(
                new CGradientSeparator(CSRect(rect), isVertical, CQuality(std::min(16 * edge.Strength, 1024))));
            gradient->Strength = edge.Strength;
            if (!isMadeByPrint(*gradient, page, content))
                gradients.push_back(gradient);
        }
    }
    return gradients;
}

}
