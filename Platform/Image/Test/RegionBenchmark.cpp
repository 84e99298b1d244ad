/*
 * Measures how the time of region operations grows with the amount of print. For each word count
 * it builds two regions from one synthetic page, the ink of the letters and the boxes of the
 * words, and runs one operation at a time on a fresh clone of the ink. The operations stand in a
 * table, and an initializer at namespace scope registers a benchmark for each entry while the
 * program starts up.
 */
#include "Platform/Image/Region.h"

#include "Platform/Vantle/Registry.h"

#include <benchmark/benchmark.h>
#include <random>

// Region operations on the print of a page, over its number of words: from a rectangle or a single word to a full page.

namespace {

using Image::CreateRegion;
using Image::CreateRegionFromRects;
using Image::IRegion;
using Vtl::CPtr;
using Vtl::CRect;

// Words in lines of ten, unevenly spaced. Each word has six letters, small rings of ink.
struct CPrint {
    explicit CPrint(int wordCount)
    {
        std::mt19937 random(1);
        for (int i = 0; i < wordCount; ++i) {
            // A word ends at most 49 + 140 = 189 pixels into its cell of 200 by 50 and 9 + 30 = 39
            // pixels down, so words never touch.
            const int left = i % 10 * 200 + static_cast<int>(random() % 50);
            const int top = i / 10 * 50 + static_cast<int>(random() % 10);
            words.push_back({left, top, left + 140, top + 30});
            // Steps of 24 give offsets from 0 to 120, six letters. With widths of 14 to 19 the
            // last one ends at 139 at most, inside its word.
            for (int x = left; x < left + 140; x += 24) {
                const int width = 14 + static_cast<int>(random() % 6);
                letters.push_back({x, top, x + width, top + 4});
                letters.push_back({x, top, x + 4, top + 30});
                letters.push_back({x + width - 4, top, x + width, top + 30});
                letters.push_back({x, top + 26, x + width, top + 30});
            }
        }
    }
    Vtl::CArray<CRect> words, letters;
};

struct COperands {
    CPrint print;
    // Both are built from print, which must therefore be declared before them.
    CPtr<IRegion> ink = CreateRegionFromRects(print.letters), words = CreateRegionFromRects(print.words);
    CRect middle = print.words[print.words.Size() / 2];
};

const struct {
    const char* name;
    void (*run)(IRegion& ink, const COperands&);
} operations[] = {
    {"Clone", [](IRegion&, const COperands&) {}}, // part of all others
    {"CreateRect", [](IRegion&, const COperands& o) { CreateRegion(o.middle); }},
    {"SetRects", [](IRegion& ink, const COperands& o) { ink.SetRects(o.print.letters); }},
    {"UniteWith", [](IRegion& ink, const COperands& o) { ink.UniteWith(*o.words); }},
    {"IntersectWith", [](IRegion& ink, const COperands& o) { ink.IntersectWith(*o.words); }},
    {"Subtract", [](IRegion& ink, const COperands& o) { ink.Subtract(*o.words); }},
    {"UniteWithRect", [](IRegion& ink, const COperands& o) { ink.UniteWithRect(o.middle); }},
    {"IntersectWithRect", [](IRegion& ink, const COperands& o) { ink.IntersectWithRect(o.middle); }},
    {"UniteWithEachRect",
        [](IRegion& ink, const COperands& o) {
            for (const CRect& word : o.print.words)
                ink.UniteWithRect(word);
        }},
    {"Contains", [](IRegion& ink, const COperands& o) { benchmark::DoNotOptimize(o.words->Contains(ink)); }},
    {"ContainsRect", [](IRegion&, const COperands& o) { benchmark::DoNotOptimize(o.words->ContainsRect(o.middle)); }},
    {"GetAreaInRegion",
        [](IRegion& ink, const COperands& o) { benchmark::DoNotOptimize(ink.GetAreaInRegion(*o.words)); }},
    {"Inflate", [](IRegion& ink, const COperands&) { ink.Inflate(3, 3); }},
    {"Transpose", [](IRegion& ink, const COperands&) { ink.Transpose(); }},
    {"SplitIntoParts",
        [](IRegion& ink, const COperands&) {
            Vtl::CArray<CPtr<IRegion>> parts;
            ink.SplitIntoParts(parts);
        }},
    {"GetHoles",
        [](IRegion& ink, const COperands&) {
            Vtl::CArray<CPtr<IRegion>> holes;
            ink.GetHoles(holes);
        }},
};

const bool isRegistered = [] {
    // The lambda keeps a reference to the table entry, which stays valid because the table has
    // static storage. The multiplier 8 gives pages of 1, 8, 64 and 512 words.
    for (const auto& operation : operations)
        benchmark::RegisterBenchmark(operation.name,
            [&operation](benchmark::State& state) {
                const COperands operands{CPrint(static_cast<int>(state.range(0)))};
                // The clone is made inside the timed loop, since an operation may change its
                // region and the next pass needs the same start.
                for (auto _ : state)
                    operation.run(*operands.ink->Clone(), operands);
            })
            ->RangeMultiplier(8)
            ->Range(1, 512);
    return true;
}();

}
