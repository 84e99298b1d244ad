/*
 * Keeps a set of non-negative integers as a sorted vector of fixed-size bit pages, so memory
 * follows the number of pages touched, not the largest element. Add and UniteWith reach their page
 * through getPage, which inserts a missing one in order. Has and the iteration both rest on
 * FindNextElement, which relies on that order for its binary search. To iterate, start with
 * FindFirstElement and pass each result back until -1 comes.
 */
#pragma once

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <vector>

namespace Velmora {

struct CObjectsSetPageAllocator {};

// A set of numbers >= 0, stored as pages of bits. It is small when the numbers lie close together, as those of
// neighbouring objects do. (The allocator only gives the type its name.)
template<int PageSize, class TPageAllocator>
class CDynamicPagedBitSetForVM {
public:
    void Add(int element);
    bool Has(int element) const;
    int Count() const;
    void UniteWith(const CDynamicPagedBitSetForVM& other);
    int FindFirstElement() const { return FindNextElement(-1); } // -1: empty
    int FindNextElement(int element) const; // the smallest greater one, whether element is there or not; -1: none

private:
    // Whole words per page let element % 64 serve as the bit index without regard to the page.
    static_assert(PageSize % 64 == 0);
    struct CPage {
        int Number;
        std::array<std::uint64_t, PageSize / 64> Words{};
    };
    static bool isBefore(const CPage& page, int number) { return page.Number < number; }
    // The reference holds only until the next insertion, which may move the pages. The caller must
    // set a bit at once, since a new page is all zeros.
    CPage& getPage(int number); // made when missing

    std::vector<CPage> pages; // by ascending number; none is empty
};
using CObjectsSet = CDynamicPagedBitSetForVM<128, CObjectsSetPageAllocator>;

template<int PageSize, class TPageAllocator>
void CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::Add(int element)
{
    Vtl::CheckInternal(element >= 0);
    // With pages of 128, element 200 goes to page 1, word 72 / 64 = 1, bit 8.
    getPage(element / PageSize).Words[element % PageSize / 64] |= std::uint64_t(1) << element % 64;
}

template<int PageSize, class TPageAllocator>
bool CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::Has(int element) const
{
    // Without the sign test, -1 would count as present in an empty set, where the search returns
    // -1.
    return element >= 0 && FindNextElement(element - 1) == element;
}

template<int PageSize, class TPageAllocator>
int CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::Count() const
{
    int count = 0;
    for (const CPage& page : pages)
        for (const std::uint64_t word : page.Words)
            count += std::popcount(word);
    return count;
}

template<int PageSize, class TPageAllocator>
void CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::UniteWith(const CDynamicPagedBitSetForVM& other)
{
    if (&other == this)
        return;
    for (const CPage& page : other.pages) {
        auto& words = getPage(page.Number).Words;
        for (std::size_t i = 0; i < words.size(); ++i)
            words[i] |= page.Words[i];
    }
}

template<int PageSize, class TPageAllocator>
int CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::FindNextElement(int element) const
{
    const int from = std::max(element, -1) + 1;
    auto page = std::lower_bound(pages.begin(), pages.end(), from / PageSize, isBefore);
    for (; page != pages.end(); ++page) {
        // Only the page that holds from is entered midway; later pages are read from their first
        // bit.
        const int skipped = page->Number == from / PageSize ? from % PageSize : 0;
        for (int i = skipped / 64; i < PageSize / 64; ++i) {
            // Shifting right and back clears the bits below from: for from = 70, word 1 loses bits
            // 0 to 5, the elements 64 to 69.
            const std::uint64_t rest =
                i == skipped / 64 ? page->Words[i] >> skipped % 64 << skipped % 64 : page->Words[i];
            if (rest != 0)
                return page->Number * PageSize + i * 64 + std::countr_zero(rest);
        }
    }
    return -1;
}

template<int PageSize, class TPageAllocator>
auto CDynamicPagedBitSetForVM<PageSize, TPageAllocator>::getPage(int number) -> CPage&
{
    auto page = pages.end(); // mostly the last page: sets are filled in ascending order
    if (!pages.empty() && pages.back().Number >= number)
        page = std::lower_bound(pages.begin(), pages.end(), number, isBefore);
    if (page == pages.end() || page->Number != number)
        page = pages.insert(page, CPage{number});
    return *page;
}

}
