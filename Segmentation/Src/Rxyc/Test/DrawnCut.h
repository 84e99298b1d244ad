/*
 * Turns rows of characters into a page of words and names the blocks cut from it by those
 * characters. Content, Language, Options and Area are the input of the page, which Page builds at
 * the first call and then keeps. Words, List and Tree find a character again by dividing a word's
 * position by ten, the size of a cell.
 */
#pragma once

#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycSplitRecord.h"
#include "Toolset/Test/DrawnPage.h"

namespace Test {

using CRows = std::vector<std::string>;
using CRects = Vtl::CArray<CSRect>;

// A drawn page to be cut, whose blocks are told by the characters that their words were drawn with.
class CDrawnCut {
public:
    explicit CDrawnCut(const CRows& rows) : Content(DrawPage(rows)), rows(rows) {}

    // These may be changed until the page is first asked for.
    Vtl::CPtr<Velmora::CPageContent> Content;
    Vtl::CPtr<Corvaine::ILanguageInfo> Language = new Corvaine::ILanguageInfo;
    Velmora::CRxycPageOptions Options;
    // Needs Content, so it must stay declared after it.
    Velmora::CRegionPtr Area = Image::CreateRegion(Content->GetPageRect());

    Velmora::CRxycPage& Page()
    {
        // Built late so that tests and derived constructors can still add words and change
        // options.
        if (page == nullptr)
            page = new Velmora::CRxycPage(*Area, Corvaine::IPageObjects::Create(Content, {Language}), Options);
        return *page;
    }
    Velmora::CRxycBlock& Root() { return Page().GetRoot(); }

    // The content keeps the word, so the returned reference can be used to set further fields.
    // RasterInfo is left unset, which is what makes Words show "?".
    Velmora::CWordFragment& AddWord(const CSRect& rect, int quality = 1024, bool isVertical = false)
    {
        const Vtl::CPtr<Velmora::CWordFragment> word = new Velmora::CWordFragment(rect);
        word->TextQuality = Velmora::CQuality(quality);
        word->PunctuationQuality = Velmora::CQuality::WorstQuality;
        word->IsVertical = isVertical;
        (isVertical ? Content->VertWordFragments : Content->WordFragments)->Add(word);
        return *word;
    }

    // Each character once, "?" for a word that wasn't drawn, "_" for no words.
    std::string Words(const Velmora::CRxycBlock& block) const
    {
        std::string text;
        for (const auto& word : block.GetWordFragments()) {
            // A word that starts at (30, 20) takes its name from row 2, column 3.
            const char name = word->RasterInfo ? rows[word->GetRect().top / 10][word->GetRect().left / 10] : '?';
            if (text.find(name) == std::string::npos)
                text += name;
        }
        return text.empty() ? "_" : text;
    }
    // "AB C"
    template<class TBlocks>
    std::string List(const TBlocks& blocks) const
    {
        std::string text;
        for (const auto& block : blocks)
            text.append(text.empty() ? "" : " ").append(Words(*block));
        return text;
    }
    // "(A (B C))"
    std::string Tree(const Velmora::CRxycBlock& block) const
    {
        // Stays empty for a block without children, which is then told by its words.
        std::string text;
        for (const Velmora::CRxycBlock* child = block.First(); child != nullptr; child = child->Next())
            text.append(text.empty() ? "(" : " ").append(Tree(*child));
        return text.empty() ? Words(block) : text + ")";
    }

private:
    const CRows rows;
    Vtl::CPtr<Velmora::CRxycPage> page;
};

inline CRects GetChildRects(const Velmora::CRxycSplitRecord& record)
{
    CRects rects;
    for (const auto& child : record.Children)
        rects.Add(child->GetRect());
    return rects;
}

// The rectangle is the whole gap and not the cut itself, which is placed within it: a gap of
// 20..40 is cut at 30.
inline Vtl::CPtr<Velmora::CSplitPoint> CreateWhiteCut(bool isVertical, const CSRect& rect, int quality = 1024)
{
    const Vtl::CPtr<Velmora::CSplitPoint> cut = new Velmora::CSplitPoint(isVertical, rect, Velmora::SPT_WhiteGap);
    cut->SetQuality(Velmora::CQuality(quality));
    return cut;
}

}
