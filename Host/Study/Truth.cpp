/*
 * Measures how near a found layout comes to the known one. The constructor reduces the image to
 * squares with ink and gives each the number of the true region and the true cell painted there;
 * after that nothing changes, so Rate can be called for one layout after the other. Rate paints
 * the found regions on the same grid and sums the ink by pairs of true and found region, so that
 * ink is compared and not boxes; rateCells goes on with that grid. Painted numbers start at 1,
 * with 0 for none: an index is one less.
 */
#include "Host/Study/Truth.h"

#include "Host/Options.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <numbers>
#include <numeric>
#include <set>

namespace Study {

namespace {

constexpr int squareSize = 4; // pixels

void collectRegions(const Vtl::CArray<Vtl::CPtr<Corvaine::IBlock>>& blocks, std::vector<CFoundRegion>& regions)
{
    for (const auto& block : blocks) {
        const auto add = [&](TRegionType type) {
            if (block->Region) {
                // Null for a text or a picture: rateCells looks for cells only where this is set.
                const auto* table = dynamic_cast<const Corvaine::ITableBlock*>(&*block);
                block->Region->GetRects(regions.emplace_back(CFoundRegion{type, {}, table}).Rects);
            }
        };
        switch (block->GetType()) {
        case Corvaine::BT_Text:
            add(RT_Text);
            break;
        case Corvaine::BT_Table:
            add(RT_Table);
            break;
        case Corvaine::BT_RasterPicture:
            add(RT_Picture);
            break;
        }
        if (const auto* inner = block->GetBlocks())
            collectRegions(*inner, regions);
    }
}

long long getArea(const CFoundRegion& region)
{
    long long area = 0;
    for (const Vtl::CRect& rect : region.Rects)
        area += 1LL * rect.Width() * rect.Height();
    return area;
}

// From the left to the right end.
struct CExtent {
    int First = std::numeric_limits<int>::max(), Last = -1;

    int GetWidth() const { return Last + 1 - First; }
    void Add(int column)
    {
        First = std::min(First, column);
        Last = std::max(Last, column);
    }
    bool IsBeside(const CExtent& other) const
    {
        // Negative if there is a gap between them. Columns 0-9 and 8-19 share 2, and 4 < 10: they
        // are beside each other. Columns 5-14 share 5 with the first, and 10 < 10 fails.
        const int common = std::min(Last, other.Last) + 1 - std::max(First, other.First);
        return 2 * common < std::min(GetWidth(), other.GetWidth());
    }
};

// Two cells next to each other by their names, and whether the second lies below.
using CNeighbours = std::set<std::tuple<int, int, bool>>;

// Of the cells of one table that aren't empty: what lies between them doesn't count.
void addNeighbours(const std::map<int, Corvaine::CTableCell>& cells, CNeighbours& neighbours)
{
    for (const bool isBelow : {false, true}) {
        // Sorted as they are walked: by row and then column for neighbours to the right, the other
        // way round for those below. A joined cell is entered at each place it spans, so it meets
        // all its neighbours.
        std::map<std::pair<int, int>, int> lines;
        for (const auto& [name, cell] : cells) {
            for (int row = cell.Row; row < cell.Row + cell.RowCount; ++row) {
                for (int column = cell.Column; column < cell.Column + cell.ColumnCount; ++column)
                    lines[isBelow ? std::pair(column, row) : std::pair(row, column)] = name;
            }
        }
        std::pair before(std::pair(-1, 0), 0);
        for (const auto& [place, name] : lines) {
            // Within one line only, and a joined cell isn't its own neighbour. Places without a
            // cell are missing in the map, so columns 0 and 2 are neighbours if nothing stands at
            // 1.
            if (place.first == before.first.first && name != before.second)
                neighbours.insert({before.second, name, isBelow});
            before = {place, name};
        }
    }
}

// The number of the cell at a point of the page. On a page that is askew, the table tells its lines as they pass
// through its middle: the point is turned there to where it lies among level ones.
int findCell(const Corvaine::ITableBlock& table, const Vtl::CPoint& middle, double slope, const Vtl::CPoint& point)
{
    // Counts the separators up to the position; they must be ascending. With 100 and 200, 50 gives
    // 0, 100 gives 1 and 250 gives 2.
    const auto getLine = [](const Vtl::CArray<int>& separators, double position) {
        return static_cast<int>(std::ranges::upper_bound(separators, position) - separators.begin());
    };
    // With a slope of 0.02, a point 500 pixels right of the middle is looked up 10 pixels lower,
    // and one 500 below it 10 pixels further left.
    const int row = getLine(table.HorizontalSeparators, point.y + (point.x - middle.x) * slope),
              column = getLine(table.VerticalSeparators, point.x - (point.y - middle.y) * slope);
    const auto found = std::ranges::find_if(table.Cells, [&](const Corvaine::CTableCell& cell) {
        return cell.Row <= row && row < cell.Row + cell.RowCount && cell.Column <= column &&
               column < cell.Column + cell.ColumnCount;
    });
    // The number of cells if none is there; rateCells leaves that one out.
    return static_cast<int>(found - table.Cells.begin());
}

}

std::vector<CFoundRegion> GetRegions(const Corvaine::ILayout& layout)
{
    std::vector<CFoundRegion> regions;
    collectRegions(*layout.GetRoot()->GetBlocks(), regions);
    return regions;
}

Vtl::CRect GetBounds(const CFoundRegion& region)
{
    return std::accumulate(region.Rects.begin(), region.Rects.end(), Vtl::CRect(), std::bit_or());
}

double CRating::GetWorth() const
{
    double sum = 0;
    int count = 0;
    for (const double share : Right) {
        if (share >= 0)
            sum += share, ++count;
    }
    if (Cells >= 0)
        sum += Cells, ++count;
    // Found tables that aren't right, plus true ones that were missed. Shares of 0.9 and 0.6 with
    // cells at 0.9 have a mean of 0.8; one false table leaves 0.55. The worth can fall below 0.
    const int errors = FoundTables + TrueTables - 2 * RightTables;
    return (count > 0 ? sum / count : 1) - 0.25 * errors;
}

// One square more than the division gives, for the pixels left over: 10 pixels make 3 columns, and
// pixel 9 lies in column 2.
CTruth::CTruth(const std::filesystem::path& path, const Vtl::CPtr<Image::IImage>& page)
    : columns(page->GetWidth() / squareSize + 1), rows(page->GetHeight() / squareSize + 1)
{
    std::ifstream file(path);
    if (!file)
        throw Host::CComplaint(path.string() + ": can't be read");
    const auto json = nlohmann::json::parse(file);
    // Kept as regions so that paint can number them too. The numbers run on through all tables in
    // the order of the file, and rateCells must count them the same way.
    std::vector<CFoundRegion> contents; // of the cells
    for (const auto& region : json.at("regions")) {
        const auto type = std::ranges::find(TypeNames, region.at("type").get<std::string>());
        if (type == std::end(TypeNames))
            throw Host::CComplaint(path.string() + ": a region of no known type");
        auto& rects = regions.emplace_back(CFoundRegion{static_cast<TRegionType>(type - TypeNames), {}}).Rects;
        for (const auto& rect : region.at("rects"))
            rects.Add(Vtl::CRect(rect[0], rect[1], rect[2], rect[3]));
        if (region.contains("cells")) {
            auto& cells = tables.emplace_back();
            for (const auto& cell : region["cells"]) {
                cells.push_back({cell["column"], cell["columns"], cell["row"], cell["rows"]});
                const auto& rect = cell["rect"];
                contents.push_back({RT_Table, {Vtl::CRect(rect[0], rect[1], rect[2], rect[3])}});
            }
        }
    }
    // Without the list all types are known. One that isn't listed gets no share in Rate.
    const auto labelled = json.value("labelled", std::vector<std::string>(std::begin(TypeNames), std::end(TypeNames)));
    for (int type = 0; type < RT_Count; ++type)
        isLabelled[type] = std::ranges::find(labelled, TypeNames[type]) != labelled.end();
    language = json.value("language", "");

    std::vector<int> ink(columns * rows);
    Vtl::CPtr<Image::IImage> gray;
    Vtl::CreateObject<Image::IImageTransformer>(u"Image.ColorityConversionToGrayTransformer")
        ->Transform(gray, page, nullptr, nullptr);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    for (int y = 0; y < gray->GetHeight(); ++y) {
        const unsigned char* row = reader->GetRow(y);
        constexpr int edge = 60;
        // Only pixels to the left and right are compared: a level line counts at its ends, an
        // upright stroke along its whole height. The outermost columns lack a neighbour and are
        // left out.
        for (int x = 1; x + 1 < gray->GetWidth(); ++x)
            ink[y / squareSize * columns + x / squareSize] += std::abs(row[x + 1] - row[x - 1]) > edge;
        reader->ReleaseRow(y);
    }
    const std::vector<int> owners = paint(regions), cells = paint(contents);
    for (int i = 0; i < columns * rows; ++i) {
        if (ink[i] > 0)
            squares.push_back({i % columns, i / columns, ink[i], owners[i], cells[i]});
    }
}

// The number of the region in each square, from 1. The smallest one counts where several lie.
std::vector<int> CTruth::paint(const std::vector<CFoundRegion>& painted) const
{
    std::vector<int> order(painted.size()), owners(columns * rows);
    std::iota(order.begin(), order.end(), 0);
    // The largest is painted first, so that smaller ones overwrite it; among equal ones the later
    // wins.
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return getArea(painted[i]); });
    for (const int i : order) {
        for (const Vtl::CRect& rect : painted[i].Rects) {
            const auto toSquare = [](int pixel, int end) {
                // To the nearest edge of a square: 9 becomes 2 and 10 becomes 3. Regions that
                // share an edge thus neither overlap nor leave a gap there.
                return std::clamp((pixel + squareSize / 2) / squareSize, 0, end);
            };
            const int left = toSquare(rect.left, columns), right = toSquare(rect.right, columns);
            for (int row = toSquare(rect.top, rows); row < toSquare(rect.bottom, rows); ++row)
                std::fill(owners.begin() + row * columns + left, owners.begin() + row * columns + right, i + 1);
        }
    }
    return owners;
}

CRating CTruth::Rate(const std::vector<CFoundRegion>& found, double skew) const
{
    // What a true region and a found one have in common.
    struct CShare {
        int Ink = 0;
        CExtent Extent;
    };
    std::map<std::pair<int, int>, CShare> shares;
    std::vector<int> trueInk(regions.size() + 1), foundInk(found.size() + 1);
    const std::vector<int> owners = paint(found);
    for (const CSquare& square : squares) {
        const int block = owners[square.Row * columns + square.Column];
        CShare& share = shares[{square.Region, block}];
        share.Ink += square.Ink;
        share.Extent.Add(square.Column);
        trueInk[square.Region] += square.Ink;
        foundInk[block] += square.Ink;
    }

    // Covered, by the right type, and neither joined with what lies beside it nor cut into parts side by side.
    std::array<long long, RT_Count> right{}, all{};
    for (const auto& [pair, share] : shares) {
        const auto [region, block] = pair;
        if (region == 0 || !isLabelled[regions[region - 1].Type])
            continue;
        const TRegionType type = regions[region - 1].Type;
        // Counted before the checks below, so that ink that was missed or got the wrong type
        // lowers the share.
        all[type] += share.Ink;
        if (block == 0 || found[block - 1].Type != type)
            continue;
        const auto isDisturbedBy = [&](const auto& other) {
            const auto [otherRegion, otherBlock] = other.first;
            if (otherRegion == 0 || otherBlock == 0 || 10 * other.second.Ink < trueInk[otherRegion])
                return false;
            const bool isJoined = otherBlock == block && otherRegion != region;
            // Of a region cut into 70 and 30, only the 30 are lost: the larger part stays right.
            // Of two equal parts neither is lost.
            const bool isCut = otherRegion == region && otherBlock != block && other.second.Ink > share.Ink;
            // What lies above or below may be joined or cut at no cost.
            return (isJoined || isCut) && other.second.Extent.IsBeside(share.Extent);
        };
        // A part under a tenth of its region is too small to be blamed and counts as right.
        if (10 * share.Ink < trueInk[region] || std::ranges::none_of(shares, isDisturbedBy))
            right[type] += share.Ink;
    }

    CRating rating;
    for (int type = 0; type < RT_Count; ++type)
        rating.Right[type] = all[type] > 0 ? 1. * right[type] / all[type] : -1;
    for (const CFoundRegion& region : regions)
        rating.TrueTables += region.Type == RT_Table;
    for (const CFoundRegion& region : found)
        rating.FoundTables += region.Type == RT_Table;
    for (const auto& [pair, share] : shares) {
        const auto [region, block] = pair;
        const bool areTables =
            region > 0 && block > 0 && regions[region - 1].Type == RT_Table && found[block - 1].Type == RT_Table;
        // Common ink against that of both together: with 100 each, 90 in common pass, as 0.8 * 110
        // is 88, but 85 don't, as 0.8 * 115 is 92. No table can pass with two others.
        rating.RightTables += areTables && share.Ink >= 0.8 * (trueInk[region] + foundInk[block] - share.Ink);
    }
    // If a table lacked its cells, right neighbours found in it would count as false, so nothing
    // is rated then.
    if (!tables.empty() && std::ssize(tables) == rating.TrueTables)
        rating.Cells = rateCells(found, owners, skew);
    return rating;
}

// The harmonic mean of how many true neighbours were found and how many found ones are true. A found cell stands for
// the true one that it holds; joined and cut ones have neighbours, too, but never the right ones.
double CTruth::rateCells(const std::vector<CFoundRegion>& found, const std::vector<int>& owners, double skew) const
{
    using CPlace = std::pair<int, int>;         // table and cell
    std::map<int, std::map<CPlace, int>> parts; // of each true cell
    std::vector<Vtl::CPoint> middles;
    for (const CFoundRegion& region : found) {
        const Vtl::CRect bounds = GetBounds(region);
        middles.push_back({(bounds.left + bounds.right) / 2, (bounds.top + bounds.bottom) / 2});
    }
    const double slope = std::tan(skew * std::numbers::pi / 180);
    for (const CSquare& square : squares) {
        const int block = owners[square.Row * columns + square.Column] - 1;
        if (square.Cell == 0)
            continue;
        // Ink that no found table holds. It still counts towards the ink of its cell, so a cell
        // half outside isn't whole.
        CPlace place(-1, 0);
        if (block >= 0 && found[block].Table) {
            const Vtl::CPoint point{
                squareSize * square.Column + squareSize / 2, squareSize * square.Row + squareSize / 2};
            place = {block, findCell(*found[block].Table, middles[block], slope, point)};
        }
        parts[square.Cell][place] += square.Ink;
    }
    std::map<CPlace, std::vector<int>> contents; // -1: a part of a cell
    for (const auto& [cell, places] : parts) {
        int ink = 0;
        for (const auto& [place, share] : places)
            ink += share;
        for (const auto& [place, share] : places) {
            // 95 and 5 leave the cell whole in the first place and ignore the second; 60 and 40
            // make both places hold a part.
            if (share >= 0.1 * ink)
                contents[place].push_back(share >= 0.9 * ink ? cell : -1);
        }
    }

    CNeighbours wanted, given;
    int name = 0;
    for (const auto& table : tables) {
        std::map<int, Corvaine::CTableCell> cells;
        for (const auto& cell : table)
            cells[++name] = cell;
        addNeighbours(cells, wanted);
    }
    for (int i = 0; i < std::ssize(found); ++i) {
        std::map<int, Corvaine::CTableCell> cells;
        for (auto held = contents.lower_bound({i, 0}); held != contents.end() && held->first.first == i; ++held) {
            const bool isWhole = held->second.size() == 1 && held->second[0] > 0;
            // Cells that hold a part or several true ones get new numbers above all true ones, so
            // that none of their pairs can be wanted. No true number comes twice, since two places
            // can't both hold nine tenths.
            if (const int cell = held->first.second; cell < std::ssize(found[i].Table->Cells))
                cells[isWhole ? held->second[0] : ++name] = found[i].Table->Cells[cell];
        }
        addNeighbours(cells, given);
    }
    const auto right = std::ranges::count_if(given, [&](const auto& pair) { return wanted.contains(pair); });
    // Of 10 wanted and 8 given neighbours, 6 right ones make 12 / 18 = 0.67.
    return wanted.empty() ? 1 : 2. * right / (wanted.size() + given.size());
}

}
