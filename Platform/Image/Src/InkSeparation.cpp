// Print differs from its ground, darker or lighter; how dark either is says little. So the grounds come first: paper,
// boxes, bars, table rows are smooth cells of about one tone that lie together. The cells with print between them
// belong to the ground that they are reached from. A ground becomes white or black as its print is darker or lighter,
// and the threshold lies between the two, for every place anew.

#include "Platform/Image/Src/InkSeparation.h"

#include "Platform/Image/PackRuns.h"
#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/ToneCells.h"

#include <cmath>
#include <numeric>

namespace Image {

namespace {

// Differences of darkness.
constexpr int smoothRange = 20;   // within a cell without print
constexpr int smoothStep = 8;     // between neighbouring cells of a ground
constexpr int leastContrast = 20; // between print and its ground
constexpr int sureContrast = 36;  // the same, where it tells the kind of the ground

struct CGround {
    int Cells = 0;
    int Squares3 = 0, Squares5 = 0; // of so many cells a side that lie in it
    long long Darkness = 0, Noise = 0;
    int PrintCells = 0, WeakCells = 0;
    double LightPrint = 0, DarkPrint = 0; // sums of squared contrasts
    double Cubes = 0;                     // and of cubed ones
    int Contrast = 0;                     // of most of its print
    int LeastContrast = 0;
    bool IsStroke = true; // or the like: the strokes of large letters are smooth, too
    bool IsBlack = false, IsMixed = false;
};

using CMap = std::vector<unsigned char>; // a value for each cell

constexpr int maxContrastOfPaleRule = 70;

// A row or a column of cells.
struct CCellsLine {
    int First, Next; // where it begins, and the way from each cell to the next
    int Count;
    int Across; // the way to the neighbouring line

    int At(int place) const { return First + std::clamp(place, 0, Count - 1) * Next; }
};

class CInkSeparator {
public:
    explicit CInkSeparator(CByteImage& gray)
        : gray(gray),
          cells(gray),
          columns(cells.Columns),
          rows(cells.Rows),
          groundOf(cells.Lightest.size(), -1),
          tones(groundOf.size()),
          isBlack(groundOf.size()),
          thresholds(groundOf.size())
    {
    }
    Vtl::CPtr<IImage> Separate();

private:
    void joinSmoothCells();
    void measureGrounds();
    void spreadGrounds();
    void findPrint();
    void chooseColors();
    void chooseColorsByPlace();
    void chooseThresholds();
    void clearEdges();
    void findPaleRules();
    void findPaleRules(const CCellsLine& line, const CMap& stepsAlong);
    bool isOnPaleRule(const CCellsLine& line, int place, const CMap& stepsAlong) const;
    void paintPaleRules(int y, unsigned char* isInk) const;
    Vtl::CPtr<IImage> applyThresholds() const;

    bool isPrint(int cell, int contrast) const;
    template<class TCombine>
    CMap spread(const CMap& map, int reach, const TCombine& combine) const;
    std::vector<int> sumAround(const std::vector<int>& map, int reach) const;
    CGround& ground(int cell) { return grounds[groundOf[cell]]; }

    CByteImage& gray;
    const CToneCells cells;
    const int columns, rows;
    std::vector<CGround> grounds;
    std::vector<int> groundOf;  // by cell; -1: none
    CMap tones;                 // of the ground at a cell
    std::vector<int> contrasts; // of print at a cell, negative for dark print
    CMap isBlack;               // the ground there
    CMap thresholds;            // what is darker is black
    CMap ruleThresholds;        // the same in cells that a pale rule runs through; 0 elsewhere
};

Vtl::CPtr<IImage> CInkSeparator::Separate()
{
    joinSmoothCells();
    measureGrounds();
    spreadGrounds();
    findPrint();
    chooseColors();
    chooseThresholds();
    clearEdges();
    findPaleRules();
    return applyThresholds();
}

void CInkSeparator::joinSmoothCells()
{
    std::vector<int> parents;
    const auto rootOf = [&](int i) {
        while (parents[i] != i)
            i = parents[i] = parents[parents[i]];
        return i;
    };
    const auto toneOf = [&](int cell) { return (cells.Lightest[cell] + cells.Darkest[cell]) / 2; };
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i) {
        if (cells.Darkest[i] - cells.Lightest[i] > smoothRange)
            continue;
        const auto findNext = [&](int cell) {
            return groundOf[cell] >= 0 && std::abs(toneOf(cell) - toneOf(i)) <= smoothStep ? rootOf(groundOf[cell])
                                                                                           : -1;
        };
        const int left = i % columns > 0 ? findNext(i - 1) : -1, above = i >= columns ? findNext(i - columns) : -1;
        groundOf[i] = std::max(left, above);
        if (left >= 0 && above >= 0)
            parents[left] = parents[above] = groundOf[i] = std::min(left, above);
        if (groundOf[i] < 0) {
            groundOf[i] = static_cast<int>(parents.size());
            parents.push_back(groundOf[i]);
        }
        tones[i] = static_cast<unsigned char>(toneOf(i));
    }
    for (int& ground : groundOf)
        if (ground >= 0)
            ground = rootOf(ground);
    grounds.resize(parents.size());
}

void CInkSeparator::measureGrounds()
{
    CMap squares(groundOf.size()); // side of the largest one that ends at a cell
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i) {
        if (groundOf[i] < 0)
            continue;
        const auto isSame = [&](int cell) { return groundOf[cell] == groundOf[i]; };
        squares[i] = 1;
        if (i % columns > 0 && i >= columns && isSame(i - 1) && isSame(i - columns) && isSame(i - columns - 1))
            squares[i] += std::min<unsigned char>({squares[i - 1], squares[i - columns], squares[i - columns - 1], 4});
        CGround& all = ground(i);
        ++all.Cells;
        all.Squares3 += squares[i] >= 3;
        all.Squares5 += squares[i] >= 5;
        all.Darkness += tones[i];
        all.Noise += cells.Darkest[i] - cells.Lightest[i];
    }

    // Words cut a tinted row into patches no larger than strokes, but hardly any print is as large and as pale. Smaller
    // ones may be blotches.
    constexpr int leastSquares = 4;
    const auto paper = std::max_element(grounds.begin(), grounds.end(),
        [](const CGround& left, const CGround& right) { return left.Cells < right.Cells; });
    for (CGround& ground : grounds)
        if (ground.Squares3 >= leastSquares) {
            const auto difference = ground.Darkness / ground.Cells - paper->Darkness / paper->Cells;
            const bool isTint = difference > smoothStep && difference < sureContrast;
            ground.IsStroke = ground.Squares5 == 0 && ground.Squares3 < 25 && !isTint;
        }
    for (int& ground : groundOf)
        if (ground >= 0 && grounds[ground].IsStroke)
            ground = -1;
}

// From the grounds into the print, for as long as their tone shows between the strokes, and a little further.
void CInkSeparator::spreadGrounds()
{
    constexpr int similar = 12, farthest = 6;
    std::vector<int> reached;
    reached.reserve(groundOf.size());
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i)
        if (groundOf[i] >= 0)
            reached.push_back(i);
    CMap distances(groundOf.size()); // from where the tone was last seen
    for (size_t next = 0; next < reached.size(); ++next) {
        const int from = reached[next];
        const auto visit = [&](int cell) {
            if (groundOf[cell] >= 0)
                return;
            int distance = 0, tone = tones[from];
            if (std::abs(cells.Lightest[cell] - tone) <= similar)
                tone = cells.Lightest[cell];
            else if (std::abs(cells.Darkest[cell] - tone) <= similar)
                tone = cells.Darkest[cell];
            else if (distance = distances[from] + 1; distance > farthest)
                return;
            groundOf[cell] = groundOf[from];
            tones[cell] = static_cast<unsigned char>(tone);
            distances[cell] = static_cast<unsigned char>(distance);
            reached.push_back(cell);
        };
        if (from % columns > 0)
            visit(from - 1);
        if (from % columns < columns - 1)
            visit(from + 1);
        if (from >= columns)
            visit(from - columns);
        if (from < columns * (rows - 1))
            visit(from + columns);
    }
}

// Letters have edges in both directions close together, rules and the edges of a ground only one.
bool CInkSeparator::isPrint(int cell, int contrast) const
{
    int across = 0, down = 0;
    for (const int row : {cell - columns, cell, cell + columns})
        for (const int near : {row - 1, row, row + 1}) {
            if (groundOf[near] != groundOf[cell])
                return false;
            across = std::max<int>(across, cells.AcrossStep[near]);
            down = std::max<int>(down, cells.DownStep[near]);
        }
    return 2 * std::min(across, down) >= contrast;
}

void CInkSeparator::findPrint()
{
    contrasts.resize(groundOf.size());
    for (int y = 1; y < rows - 1; ++y)
        for (int i = y * columns + 1; i < (y + 1) * columns - 1; ++i) {
            const int light = tones[i] - cells.Lightest[i], dark = cells.Darkest[i] - tones[i];
            const int contrast = std::max(light, dark);
            if (groundOf[i] < 0 || contrast < sureContrast || !isPrint(i, contrast))
                continue;
            contrasts[i] = light > dark ? light : -dark;
            const double square = contrast * contrast;
            CGround& around = ground(i);
            ++around.PrintCells;
            (light > dark ? around.LightPrint : around.DarkPrint) += square;
            around.Cubes += square * contrast;
        }
    for (CGround& ground : grounds)
        if (ground.PrintCells > 0)
            ground.Contrast = static_cast<int>(ground.Cubes / (ground.LightPrint + ground.DarkPrint));
    for (int i = 0; i < static_cast<int>(contrasts.size()); ++i)
        if (contrasts[i] != 0 && 2 * std::abs(contrasts[i]) < ground(i).Contrast)
            ++ground(i).WeakCells;
}

void CInkSeparator::chooseColors()
{
    // Without print a ground is black from here on; a darker one needs much dark print to become white.
    constexpr int dark = 110, veryDark = 155, lightest = 45;
    bool isAnyMixed = false;
    for (CGround& ground : grounds) {
        if (ground.IsStroke)
            continue;
        const double darkness = static_cast<double>(ground.Darkness) / ground.Cells;
        if (darkness >= dark)
            ground.IsBlack =
                ground.PrintCells < 10 || ground.DarkPrint < (darkness >= veryDark ? 4 : 1) * ground.LightPrint;
        else
            ground.IsBlack = darkness >= lightest && ground.PrintCells >= 4 && ground.LightPrint > 2 * ground.DarkPrint;

        // A screen of dots or the weave of paper is weak and everywhere, pale print is not.
        const bool isRough = 20 * ground.WeakCells > 7 * (ground.Cells + ground.PrintCells);
        const int noise = static_cast<int>(ground.Noise / ground.Cells);
        ground.LeastContrast = isRough ? ground.Contrast * 2 / 3
                                       : std::max(leastContrast, std::min(4 * noise, ground.Contrast * 35 / 100));
        ground.IsMixed = darkness >= lightest && ground.PrintCells >= 8 &&
                         20 * std::min(ground.LightPrint, ground.DarkPrint) > ground.LightPrint + ground.DarkPrint;
        isAnyMixed = isAnyMixed || ground.IsMixed;
    }
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i)
        isBlack[i] = groundOf[i] >= 0 && ground(i).IsBlack;
    if (isAnyMixed)
        chooseColorsByPlace();
}

// Where a ground bears light and dark print, the print nearby decides. It first agrees on what it is itself, so that
// the shadow of light letters counts as light also where only the shadow is near.
void CInkSeparator::chooseColorsByPlace()
{
    constexpr int reach = 10, leastCells = 12;
    std::vector<int> light(groundOf.size()), dark(groundOf.size()), counts(groundOf.size());
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i)
        if (contrasts[i] != 0 && ground(i).IsMixed && std::abs(contrasts[i]) >= ground(i).LeastContrast) {
            (contrasts[i] > 0 ? light : dark)[i] = contrasts[i] * contrasts[i];
            counts[i] = 1;
        }
    const std::vector<int> lightAround = sumAround(light, reach), darkAround = sumAround(dark, reach);
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i)
        if (counts[i] > 0) {
            const int both = light[i] + dark[i];
            const bool isLight = lightAround[i] > darkAround[i];
            light[i] = isLight ? both : 0;
            dark[i] = isLight ? 0 : both;
        }
    light = sumAround(light, reach);
    dark = sumAround(dark, reach);
    counts = sumAround(counts, reach);
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i)
        if (groundOf[i] >= 0 && ground(i).IsMixed && counts[i] >= leastCells &&
            std::max(light[i], dark[i]) > 2 * std::min(light[i], dark[i]))
            isBlack[i] = light[i] > dark[i];
}

std::vector<int> CInkSeparator::sumAround(const std::vector<int>& map, int reach) const
{
    // Sums of all cells above and left of a corner.
    const int width = columns + 1;
    std::vector<long long> sums(static_cast<size_t>(width) * (rows + 1));
    for (int y = 0; y < rows; ++y)
        for (int x = 0, i = y * width; x < columns; ++x, ++i)
            sums[i + width + 1] = map[y * columns + x] + sums[i + 1] + sums[i + width] - sums[i];

    std::vector<int> result(map.size());
    for (int y = 0; y < rows; ++y) {
        const int top = std::max(y - reach, 0) * width, bottom = std::min(y + reach + 1, rows) * width;
        for (int x = 0; x < columns; ++x) {
            const int left = std::max(x - reach, 0), right = std::min(x + reach + 1, columns);
            result[y * columns + x] =
                static_cast<int>(sums[bottom + right] - sums[bottom + left] - sums[top + right] + sums[top + left]);
        }
    }
    return result;
}

// Combines each cell with those around it.
template<class TCombine>
CMap CInkSeparator::spread(const CMap& map, int reach, const TCombine& combine) const
{
    CMap across = map;
    for (int y = 0; y < rows; ++y)
        for (int step = 1; step <= reach; ++step) {
            const unsigned char* const from = &map[static_cast<size_t>(y) * columns];
            unsigned char* const to = &across[static_cast<size_t>(y) * columns];
            for (int x = step; x < columns; ++x)
                to[x] = combine(to[x], from[x - step]);
            for (int x = 0; x < columns - step; ++x)
                to[x] = combine(to[x], from[x + step]);
        }
    CMap result = across;
    for (int step = 1; step <= std::min(reach, rows - 1); ++step) {
        const int shift = step * columns, count = static_cast<int>(map.size()) - shift;
        for (int i = 0; i < count; ++i)
            result[i] = combine(result[i], across[i + shift]);
        for (int i = 0; i < count; ++i)
            result[i + shift] = combine(result[i + shift], across[i]);
    }
    return result;
}

void CInkSeparator::chooseThresholds()
{
    constexpr int usual = 140, reach = 2;
    // Per cent of the way from ground to print. On coarse images thin dark strokes are pale, on others pale frames
    // around words shouldn't become as black as these. Light strokes should keep their gaps.
    const int darkShare = gray.GetInfo().HorizontalResolution < 250 ? 38 : 42;
    constexpr int lightShare = 45;
    const CMap lightest = spread(cells.Lightest, reach, [](auto a, auto b) { return std::min(a, b); });
    const CMap darkest = spread(cells.Darkest, reach, [](auto a, auto b) { return std::max(a, b); });
    for (int i = 0; i < static_cast<int>(groundOf.size()); ++i) {
        if (groundOf[i] < 0) {
            thresholds[i] = usual;
            continue;
        }
        const int tone = tones[i], farEnd = isBlack[i] ? 0 : 255, direction = isBlack[i] ? -1 : 1;
        const int share = isBlack[i] ? lightShare : darkShare;
        const int contrast = isBlack[i] ? tone - lightest[i] : darkest[i] - tone, least = ground(i).LeastContrast;
        thresholds[i] = static_cast<unsigned char>(
            contrast < least ? (tone + farEnd) / 2 : tone + direction * std::max(least, contrast * share / 100));
    }
}

// Where a white ground meets a darker one that is white, too, the edge between them must not become a line.
void CInkSeparator::clearEdges()
{
    constexpr int reach = 2;
    const CMap before = thresholds;
    const auto isWhite = [this](int cell) { return groundOf[cell] >= 0 && !isBlack[cell]; };
    for (int y = reach; y < rows - reach; ++y)
        for (int i = y * columns + reach; i < (y + 1) * columns - reach; ++i) {
            const auto isSame = [&](int cell) { return groundOf[cell] == groundOf[i]; };
            if (!isWhite(i) ||
                (isSame(i - reach) && isSame(i + reach) && isSame(i - reach * columns) && isSame(i + reach * columns)))
                continue;
            for (int row = i - reach * columns; row <= i + reach * columns; row += columns)
                for (int near = row - reach; near <= row + reach; ++near)
                    if (isWhite(near) && !isSame(near) && tones[near] > tones[i])
                        thresholds[i] = std::max(thresholds[i], before[near]);
        }
}

// Beside text the threshold is high, and the pale rules of a table would end there. They are known by cells in a row,
// with the same white on both sides and no change along the rule. Coloured frames around words are shorter, or darker.
void CInkSeparator::findPaleRules()
{
    ruleThresholds.assign(groundOf.size(), 0);
    for (int row = 1; row < rows - 1; ++row)
        findPaleRules({row * columns, 1, columns, columns}, cells.AcrossStep);
    for (int column = 1; column < columns - 1; ++column)
        findPaleRules({column, columns, rows, 1}, cells.DownStep);
}

void CInkSeparator::findPaleRules(const CCellsLine& line, const CMap& stepsAlong)
{
    constexpr int leastCells = 57, longestGap = 2; // one and a half inches; where another rule crosses
    for (int first = 0; first < line.Count; ++first) {
        if (!isOnPaleRule(line, first, stepsAlong))
            continue;
        int last = first, found = 1;
        for (int next = first + 1; next < line.Count && next - last <= longestGap + 1; ++next)
            if (isOnPaleRule(line, next, stepsAlong)) {
                last = next;
                ++found;
            }
        for (int place = first; found >= leastCells && place <= last; ++place) {
            const int i = line.At(place), contrast = cells.Darkest[i] - cells.Lightest[i];
            ruleThresholds[i] =
                static_cast<unsigned char>(cells.Lightest[i] + std::min(contrast, maxContrastOfPaleRule) / 2);
        }
        first = last;
    }
}

bool CInkSeparator::isOnPaleRule(const CCellsLine& line, int place, const CMap& stepsAlong) const
{
    constexpr int leastContrast = 12, mostAlong = 4, mostBeside = 6;
    constexpr int reach = 2; // a rule must not grow together with the dark head of a table
    const int i = line.At(place), contrast = cells.Darkest[i] - cells.Lightest[i];
    const auto isAlike = [&](int other) { return std::abs(cells.Lightest[i] - cells.Lightest[other]) <= mostBeside; };
    return contrast >= leastContrast && contrast <= maxContrastOfPaleRule && stepsAlong[i] <= mostAlong &&
           groundOf[i] >= 0 && isAlike(i - line.Across) && isAlike(i + line.Across) && !isBlack[i] &&
           !isBlack[line.At(place - reach)] && !isBlack[line.At(place + reach)];
}

void CInkSeparator::paintPaleRules(int y, unsigned char* isInk) const
{
    const unsigned char* const pixels = gray.Row(y);
    const int first = y / cells.Side * columns;
    for (int column = 0; column < columns; ++column) {
        const int threshold = ruleThresholds[first + column], left = column * cells.Side;
        for (int x = left, right = std::min(left + cells.Side, gray.GetWidth()); threshold > 0 && x < right; ++x)
            isInk[x] |= pixels[x] > threshold;
    }
}

// 1 where a pixel is darker than its threshold, which lies between two given ones. The parts add up to scale.
static constexpr int scale = 128;
static void compare(const unsigned char* __restrict pixels, int width, const unsigned char* __restrict above,
    int partAbove, const unsigned char* __restrict below, int partBelow, unsigned char* __restrict isInk)
{
    const auto first = static_cast<std::uint16_t>(partAbove), second = static_cast<std::uint16_t>(partBelow);
    for (int x = 0; x < width; ++x) {
        const auto threshold = static_cast<std::uint16_t>(above[x] * first + below[x] * second);
        isInk[x] = static_cast<std::uint16_t>(pixels[x] * scale) > threshold;
    }
}

// The thresholds hold in the middle of the cells; between them they change evenly.
Vtl::CPtr<IImage> CInkSeparator::applyThresholds() const
{
    const int width = gray.GetWidth(), side = cells.Side;
    struct CPlace {
        int Cell, Part; // the cell whose middle is before a pixel, and how far that is on the way to the next
    };
    const auto placeOf = [side](int pixel) {
        const int halves = 2 * pixel + 1 + side;
        return CPlace{halves / (2 * side) - 1, halves % (2 * side) * scale / (2 * side)};
    };
    std::vector<CPlace> places(width);
    for (int x = 0; x < width; ++x)
        places[x] = placeOf(x);
    CMap padded(columns + 2);
    const auto spreadRow = [&](int row, CMap& line) {
        const auto first = thresholds.begin() + static_cast<std::ptrdiff_t>(std::min(row, rows - 1)) * columns;
        std::copy_n(first, columns, padded.begin() + 1);
        padded.front() = padded[1];
        padded.back() = padded[columns];
        const unsigned char* const values = padded.data() + 1;
        unsigned char* output = line.data();
        for (const auto [cell, part] : places)
            *output++ = static_cast<unsigned char>(values[cell] + (values[cell + 1] - values[cell]) * part / scale);
    };
    CMap above(width), below(width), isInk(width + PackBytesPadding);
    spreadRow(0, below);
    int nextRow = 0;
    return CreateBWImage(gray.GetInfo(), [&](int y, CSInterval* output) {
        const auto [row, part] = placeOf(y);
        if (row == nextRow) {
            above.swap(below);
            spreadRow(++nextRow, below);
        } else if (y == 0) {
            above = below;
        }
        compare(gray.Row(y), width, above.data(), scale - part, below.data(), part, isInk.data());
        paintPaleRules(y, isInk.data());
        return PackBytes(width, isInk.data(), output);
    });
}

}

Vtl::CPtr<IImage> SeparateInk(const Vtl::CPtr<IImage>& image)
{
    if (image->GetType() == IT_BlackWhite || image->GetWidth() == 0 || image->GetHeight() == 0)
        return ConvertToBlackWhite(image);
    return CInkSeparator(*BytesOf(ConvertToGray(image))).Separate();
}

}
