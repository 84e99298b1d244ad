#include "Host/Study/Truth.h"

#include "Host/Options.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <numeric>

namespace Study {

namespace {

constexpr int squareSize = 4; // pixels

void collectRegions(const Vtl::CArray<Vtl::CPtr<Corvaine::IBlock>>& blocks, std::vector<CFoundRegion>& regions)
{
    for (const auto& block : blocks) {
        const auto add = [&](TRegionType type) {
            if (block->Region)
                block->Region->GetRects(regions.emplace_back(CFoundRegion{type, {}}).Rects);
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
        const int common = std::min(Last, other.Last) + 1 - std::max(First, other.First);
        return 2 * common < std::min(GetWidth(), other.GetWidth());
    }
};

}

std::vector<CFoundRegion> GetRegions(const Corvaine::ILayout& layout)
{
    std::vector<CFoundRegion> regions;
    collectRegions(*layout.GetRoot()->GetBlocks(), regions);
    return regions;
}

double CRating::GetWorth() const
{
    double sum = 0;
    int count = 0;
    for (const double share : Right) {
        if (share >= 0)
            sum += share, ++count;
    }
    const int errors = FoundTables + TrueTables - 2 * RightTables;
    return (count > 0 ? sum / count : 1) - 0.25 * errors;
}

CTruth::CTruth(const std::filesystem::path& path, const Vtl::CPtr<Image::IImage>& page)
    : columns(page->GetWidth() / squareSize + 1), rows(page->GetHeight() / squareSize + 1)
{
    std::ifstream file(path);
    if (!file)
        throw Host::CComplaint(path.string() + ": can't be read");
    const auto json = nlohmann::json::parse(file);
    for (const auto& region : json.at("regions")) {
        const auto type = std::ranges::find(TypeNames, region.at("type").get<std::string>());
        if (type == std::end(TypeNames))
            throw Host::CComplaint(path.string() + ": a region of no known type");
        auto& rects = regions.emplace_back(CFoundRegion{static_cast<TRegionType>(type - TypeNames), {}}).Rects;
        for (const auto& rect : region.at("rects"))
            rects.Add(Vtl::CRect(rect[0], rect[1], rect[2], rect[3]));
    }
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
        for (int x = 1; x + 1 < gray->GetWidth(); ++x)
            ink[y / squareSize * columns + x / squareSize] += std::abs(row[x + 1] - row[x - 1]) > edge;
        reader->ReleaseRow(y);
    }
    const std::vector<int> owners = paint(regions);
    for (int i = 0; i < columns * rows; ++i) {
        if (ink[i] > 0)
            squares.push_back({i % columns, i / columns, ink[i], owners[i]});
    }
}

// The number of the region in each square, from 1. The smallest one counts where several lie.
std::vector<int> CTruth::paint(const std::vector<CFoundRegion>& painted) const
{
    std::vector<int> order(painted.size()), owners(columns * rows);
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return getArea(painted[i]); });
    for (const int i : order) {
        for (const Vtl::CRect& rect : painted[i].Rects) {
            const auto toSquare = [](int pixel, int end) {
                return std::clamp((pixel + squareSize / 2) / squareSize, 0, end);
            };
            const int left = toSquare(rect.left, columns), right = toSquare(rect.right, columns);
            for (int row = toSquare(rect.top, rows); row < toSquare(rect.bottom, rows); ++row)
                std::fill(owners.begin() + row * columns + left, owners.begin() + row * columns + right, i + 1);
        }
    }
    return owners;
}

CRating CTruth::Rate(const std::vector<CFoundRegion>& found) const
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
        all[type] += share.Ink;
        if (block == 0 || found[block - 1].Type != type)
            continue;
        const auto isDisturbedBy = [&](const auto& other) {
            const auto [otherRegion, otherBlock] = other.first;
            if (otherRegion == 0 || otherBlock == 0 || 10 * other.second.Ink < trueInk[otherRegion])
                return false;
            const bool isJoined = otherBlock == block && otherRegion != region;
            const bool isCut = otherRegion == region && otherBlock != block && other.second.Ink > share.Ink;
            return (isJoined || isCut) && other.second.Extent.IsBeside(share.Extent);
        };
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
        rating.RightTables += areTables && share.Ink >= 0.8 * (trueInk[region] + foundInk[block] - share.Ink);
    }
    return rating;
}

}
