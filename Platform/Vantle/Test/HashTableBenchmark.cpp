/*
 * Measures how long CHashTable takes to fill with pointers and to look them up, for 8 to 4096
 * elements. The objects are made before the timed loop, so only work on the set is measured.
 */
#include "Platform/Vantle/HashTable.h"

#include <benchmark/benchmark.h>

#include <memory>
#include <random>
#include <vector>

// Page objects are kept in sets by their address.
static std::vector<std::unique_ptr<int>> newObjects(int count)
{
    std::vector<std::unique_ptr<int>> objects(count);
    std::generate(objects.begin(), objects.end(), [] { return std::make_unique<int>(); });
    // Mixes the addresses, which may otherwise come in ascending order; the fixed seed gives the
    // same permutation in each run.
    std::shuffle(objects.begin(), objects.end(), std::mt19937(7));
    return objects;
}

static void FillSet(benchmark::State& state)
{
    const auto objects = newObjects(state.range(0));
    for (auto _ : state) {
        // A new set each round, so growing from empty and destroying it are measured too.
        Vtl::CHashTable<const int*> set;
        for (const auto& object : objects)
            set.Add(object.get());
        benchmark::DoNotOptimize(set.Size());
    }
}
BENCHMARK(FillSet)->Range(8, 4096);

// Half of the objects are in the set.
static void AskSet(benchmark::State& state)
{
    const auto objects = newObjects(2 * state.range(0));
    Vtl::CHashTable<const int*> set;
    for (std::size_t i = 0; i < objects.size(); i += 2)
        set.Add(objects[i].get());
    for (auto _ : state) {
        for (const auto& object : objects)
            benchmark::DoNotOptimize(set.Has(object.get()));
    }
}
BENCHMARK(AskSet)->Range(8, 4096);
