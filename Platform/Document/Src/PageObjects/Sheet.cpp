#include "Platform/Document/Src/PageObjects/Sheet.h"

#include "Platform/Document/Src/PageObjects/Tones.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Inc/Medians.h"

#include <cmath>

// From each side of the scan its lines are followed inwards, for as long as they stay as dark as they begin. Where most
// of them end on a straight line, that is an edge of the sheet. What lies outside must be smooth: pictures and bars
// that run off a page have other tones in them, or text.

namespace Velmora::PageObjects {

namespace {

// Lengths are pixels of the small page, a third of a millimetre each.
constexpr int maxBend = 5;  // of the sheet's edge
constexpr int softness = 3; // of its shadow, which is cut off, too

// The small page as seen from one of its sides: each of its lines runs from there inwards.
struct CView {
    const unsigned char* Start; // of the first line
    ptrdiff_t NextLine, NextDepth;
    int LinesCount, MaxDepth;

    int At(int line, int depth) const { return Start[line * NextLine + depth * NextDepth]; }
};

// What is dark along a side.
struct CDarkness {
    int Tone = 0;            // of most of it
    int Contrast = 0;        // to the paper
    bool IsDrawn = false;    // of a single gray, as no scanner sees it
    std::vector<int> Depths; // how far it reaches on each line; none: too little of the side is dark
};

// Where the sheet ends on each line; below 0 it has left the scan.
struct CSheetEdge {
    double Start = 0, Slope = 0;

    double At(int line) const { return Start + Slope * line; }
    bool IsNear(int line, int depth, double distance) const
    {
        return std::abs(depth - std::max(At(line), 0.)) <= distance;
    }
};

int findPaperTone(const CTones& tones)
{
    constexpr int step = 37;
    std::vector<int> sample;
    for (size_t i = 0; i < tones.Pixels.size(); i += step)
        sample.push_back(tones.Pixels[i]);
    return FindMedian(sample);
}

CDarkness measureDarkness(const CView& view, int paper)
{
    constexpr int minContrast = 32, black = 250;
    std::vector<int> tones;
    for (int line = 0; line < view.LinesCount; ++line)
        if (const int tone = view.At(line, 1); tone >= paper + minContrast)
            tones.push_back(tone);
    if (4 * tones.size() < static_cast<size_t>(view.LinesCount))
        return {};
    const int usual = FindMedian(tones);
    const bool isDrawn = usual < black && std::ranges::count(tones, usual) == std::ssize(tones);
    CDarkness dark{usual, usual - paper, isDrawn, std::vector<int>(view.LinesCount)};
    for (int line = 0; line < view.LinesCount; ++line)
        for (int& depth = dark.Depths[line]; depth < view.MaxDepth && 2 * view.At(line, depth) > paper + usual;)
            ++depth;
    return dark;
}

// The straight line on which most depths lie.
CSheetEdge fitEdge(const std::vector<int>& depths, int maxDepth)
{
    constexpr int samples = 32;
    constexpr double maxSlope = 0.1;
    const int count = static_cast<int>(depths.size()), step = std::max(count / samples, 1);
    const auto isEnd = [&](int line) { return depths[line] > 0 && depths[line] < maxDepth; };
    CSheetEdge best;
    int mostLines = 0;
    for (int first = 0; first < count; first += step) {
        for (int second = first + 4 * step; second < count; second += step) {
            const double slope = static_cast<double>(depths[second] - depths[first]) / (second - first);
            if (!isEnd(first) || !isEnd(second) || std::abs(slope) > maxSlope)
                continue;
            const CSheetEdge edge{depths[first] - slope * first, slope};
            int lines = 0;
            for (int line = 0; line < count; ++line)
                lines += edge.IsNear(line, depths[line], 1.5);
            if (lines > mostLines) {
                mostLines = lines;
                best = edge;
            }
        }
    }
    return 2 * mostLines >= count ? best : CSheetEdge();
}

// Whether as many lines in a row as a small letter takes end before the sheet begins, or change their tone on the way.
bool hasContent(const CView& view, const CSheetEdge& edge, const CDarkness& dark)
{
    constexpr int minLetter = 5;
    const auto isSmooth = [&](int line) {
        const int end = std::min(dark.Depths[line], static_cast<int>(edge.At(line)));
        for (int depth = 2; depth < end - 2; ++depth) {
            const int tone = view.At(line, depth);
            if (4 * std::abs(tone - view.At(line, depth - 1)) > dark.Contrast ||
                3 * std::abs(tone - dark.Tone) > dark.Contrast)
                return false;
        }
        return dark.Depths[line] >= edge.At(line) - maxBend;
    };
    int lines = 0;
    for (int line = 0; line < view.LinesCount && lines < minLetter; ++line)
        lines = isSmooth(line) ? 0 : lines + 1;
    return lines == minLetter;
}

struct CSurroundings {
    bool IsDrawn = false;
    std::vector<int> Depths; // by how much each line must be cut; none: the sheet goes on to the side

    int At(int line) const { return Depths.empty() ? 0 : Depths[line]; }
};

CSurroundings findSurroundings(const CView& view, int paper)
{
    const CDarkness dark = measureDarkness(view, paper);
    if (dark.Depths.empty())
        return {};
    const CSheetEdge edge = fitEdge(dark.Depths, view.MaxDepth);
    CSurroundings found{dark.IsDrawn, std::vector<int>(view.LinesCount)};
    int linesOnScan = 0;
    for (int line = 0; line < view.LinesCount; ++line) {
        const int depth = static_cast<int>(std::max(edge.At(line), 0.));
        found.Depths[line] = (edge.IsNear(line, dark.Depths[line], maxBend) ? dark.Depths[line] : depth) + softness;
        linesOnScan += depth > 0;
    }
    return 4 * linesOnScan >= view.LinesCount && !hasContent(view, edge, dark) ? found : CSurroundings();
}

}

Vtl::CPtr<Image::IRegion> FindSheet(const Vtl::CPtr<Image::IImage>& scan)
{
    constexpr int minSide = 75; // an inch
    const auto converter =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    const CTones tones = ReadTones(scan, converter);
    if (std::min(tones.Width, tones.Height) < minSide)
        return nullptr;
    const int paper = findPaperTone(tones), width = tones.Width, height = tones.Height;
    const unsigned char* const topLeft = tones.Row(0);
    CSurroundings sides[] = {findSurroundings({topLeft, width, 1, height, width / 3}, paper),
        findSurroundings({topLeft, 1, width, width, height / 3}, paper),
        findSurroundings({topLeft + width - 1, width, -1, height, width / 3}, paper),
        findSurroundings({tones.Row(height - 1), 1, -width, width, height / 3}, paper)};
    const auto isSheet = [](const CSurroundings& side) { return side.Depths.empty(); };
    if (std::ranges::any_of(sides, isSheet)) // a band may be drawn along a side of a page, but hardly around it
        for (CSurroundings& side : sides)
            if (side.IsDrawn)
                side = {};
    constexpr int minDarkSides = 2; // a strip along a single one is judged with the page, as any shadow on it
    if (std::ssize(sides) - std::ranges::count_if(sides, isSheet) < minDarkSides)
        return nullptr;

    const auto& [left, top, right, bottom] = sides;
    Vtl::CArray<Vtl::CRect> rows, columns;
    for (int y = 0; y < tones.Height; ++y)
        rows.push_back({left.At(y), y, tones.Width - right.At(y), y + 1});
    for (int x = 0; x < tones.Width; ++x)
        columns.push_back({x, top.At(x), x + 1, tones.Height - bottom.At(x)});
    const auto sheet = Image::CreateRegionFromRects(rows);
    sheet->IntersectWith(*Image::CreateRegionFromRects(columns));
    converter->ConvertBackward(*sheet);
    sheet->IntersectWithRect(Image::GetImageRect(*scan));
    return sheet;
}

}
