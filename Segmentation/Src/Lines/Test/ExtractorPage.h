/*
 * Gives extractor tests a page of placed words to run the plain extractor on, and a check that the
 * result neither loses nor doubles ink. The check works on any result of this type, including drop
 * caps and leftovers.
 */
#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <map>

namespace Test {

class CExtractorPage : public CPlacedPage {
public:
    using CPlacedPage::CPlacedPage;

    Velmora::CExtractedLines Extract(const Velmora::CLinesExtractorOptions& options = {}) const
    {
        // The page is built anew from the current content at each call, so a test may add to it
        // between calls.
        return Velmora::CLinesExtractor(*Region, *Create(), options).Extract();
    }
};

// Each word comes out once, or else new fragments in its place hold exactly its ink. Answers how many were split.
inline int ExpectEachWordOnce(const Velmora::CWordFragments& words, const Velmora::CExtractedLines& found)
{
    auto all = found.LeftoverFragments;
    for (const auto& line : found.Lines)
        all.AppendArray(line->GetFragments());
    for (const auto& dropCap : found.DropCaps)
        all.AppendArray(dropCap->GetComponents());
    std::map<const Velmora::CWordFragment*, int> counts;
    for (const auto& word : all)
        EXPECT_EQ(++counts[word], 1) << word->GetRect();

    int splitCount = 0, inkOfSplit = 0, inkOfParts = 0;
    for (const auto& word : words) {
        // Words that came out are struck from the counts, so what remains are the new fragments.
        // Their ink is compared with that of the split words as a total, not word by word.
        if (counts.erase(word) == 0) {
            EXPECT_TRUE(word->RasterInfo) << word->GetRect();
            ++splitCount;
            inkOfSplit += word->RasterInfo ? word->RasterInfo->BlackPixels : 0;
        }
    }
    for (const auto& [part, count] : counts) {
        if (part->PunctuationQuality == 0) // not made of a separator
            inkOfParts += part->RasterInfo->BlackPixels;
    }
    EXPECT_EQ(inkOfParts, inkOfSplit);
    return splitCount;
}

}
