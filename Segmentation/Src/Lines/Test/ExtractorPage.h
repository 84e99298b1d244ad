#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Toolset/Src/Regions.h"

#include <gtest/gtest.h>

#include <map>

namespace Test {

// A page of 100 dpi whose words are placed to the pixel. They are in no image, so their own kernels make the lines.
class CExtractorPage {
public:
    using CWord = Vtl::CPtr<Velmora::CWordFragment>;

    explicit CExtractorPage(const CSRect& rect = {0, 0, 1000, 600})
        : Content(new Velmora::CPageContent(rect, 100)), Region(Image::CreateRegion(rect))
    {
    }

    const Vtl::CPtr<Velmora::CPageContent> Content;
    const Vtl::CPtr<Corvaine::ILanguageInfo> Language = new Corvaine::ILanguageInfo;
    Velmora::CRegionPtr Region;

    CWord Add(const CSRect& rect, int textQuality, int punctuationQuality = 0)
    {
        const CWord word = new Velmora::CWordFragment(rect);
        word->TextQuality = Velmora::CQuality(textQuality);
        word->PunctuationQuality = Velmora::CQuality(punctuationQuality);
        Content->WordFragments->Add(word);
        return word;
    }
    // Of small letters only.
    CWord AddWord(const CSRect& rect)
    {
        const CWord word = Add(rect, 1024);
        word->KernelStart = rect.top;
        word->KernelEnd = rect.bottom;
        return word;
    }
    // Two words, 20 pixels high, in the columns 200 to 299 and 320 to 399.
    void AddLine(int top)
    {
        AddWord({200, top, 300, top + 20});
        AddWord({320, top, 400, top + 20});
    }
    CWord AddSolid(const CSRect& rect, int textQuality = 64, int punctuationQuality = 1024)
    {
        const CWord word = Add(rect, textQuality, punctuationQuality);
        word->RasterInfo = SolidInk(rect);
        return word;
    }

    static Vtl::CPtr<Velmora::CRasterObjectInfo> SolidInk(const CSRect& rect)
    {
        const Vtl::CPtr<Velmora::CRasterComponent> solid = new Velmora::CRasterComponent(rect);
        solid->BlackPixels = rect.Width() * rect.Height();
        solid->HorzRuns = solid->MaxVertRun = static_cast<short>(rect.Height());
        solid->VertRuns = solid->MaxHorzRun = static_cast<short>(rect.Width());
        const Vtl::CPtr<Velmora::CRasterObjectInfo> ink = new Velmora::CRasterObjectInfo;
        ink->Add(solid);
        return ink;
    }

    Vtl::CPtr<Corvaine::IPageObjects> Create() const
    {
        return Corvaine::IPageObjects::Create(Content, {.LanguageInfo = Language});
    }
    Velmora::CExtractedLines Extract(const Velmora::CLinesExtractorOptions& options = {}) const
    {
        return Velmora::CLinesExtractor(*Region, *Create(), options).Extract();
    }
};

template<class TObjects>
std::vector<CSRect> RectsOfAll(const TObjects& objects)
{
    std::vector<CSRect> rects;
    for (const auto& object : objects)
        rects.push_back(object->GetRect());
    return rects;
}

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
