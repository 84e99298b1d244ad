/*
 * Checks how dark lines and light lines on inverted zones are read together, from top to bottom.
 * CMixedPage places words and zones by hand, ExtractMixed cuts the page and runs the extractor,
 * and the tests compare the inversions of the lines, the leftover fragments and the rejected
 * strips. The last test draws a picture and has the page made from that instead.
 */
#include "Text/MixedInversionLinesExtractor.h"

#include "Lines/Test/ExtractorPage.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

using CRects = std::vector<CSRect>;
using ::Test::ExpectEachWordOnce;
using ::Test::RectsOfAll;

class CMixedPage : public ::Test::CPlacedPage {
public:
    void AddZone(const CSRect& rect) { Content->InvertedZones->Add(new CInvertedZone(rect)); }
    void AddLightWord(const CSRect& rect) { AddWord(rect)->IsInverted = true; }
    // Like a dark line, on a zone that is 10 pixels larger.
    void AddLightLine(int top)
    {
        AddZone({190, top - 10, 410, top + 30});
        AddLightWord({200, top, 300, top + 20});
        AddLightWord({320, top, 400, top + 20});
    }

    // Also expects that no word is lost or doubled.
    CExtractedLines ExtractMixed(const CMixedInversionOptions& options = {}) const
    {
        const auto page = Create();
        const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*Region, page);
        const CExtractedLines found = CMixedInversionLinesExtractor(*Region, *page, cut, options).Extract();
        ExpectEachWordOnce(*Content->WordFragments, found);
        return found;
    }
};

// D for a dark line, L for a light one.
std::string getInversions(const CExtractedLines& found)
{
    std::string inversions;
    for (const auto& line : found.Lines)
        inversions += line->IsInverted() ? 'L' : 'D';
    return inversions;
}

}

TEST(MixedInversionLinesExtractor, ReadsDarkAndLightLinesInOrder)
{
    for (const std::string inversions : {"", "DD", "L", "DLD", "LDDLLD"}) {
        CMixedPage page;
        int top = 50;
        for (const char inversion : inversions) {
            inversion == 'L' ? page.AddLightLine(top) : page.AddLine(top);
            // A light line's zone spans 40 rows, so steps of 60 leave 20 between the zones of
            // neighbours.
            top += 60;
        }
        const CExtractedLines found = page.ExtractMixed();
        EXPECT_EQ(getInversions(found), inversions);
        EXPECT_EQ(RectsOfAll(found.LeftoverFragments), CRects());
        EXPECT_EQ(found.RejectedStrips, CIntervals());
    }
}

TEST(MixedInversionLinesExtractor, WordsThatFitNoPartAreLeftovers)
{
    const struct {
        const char* what;
        CSRect rect;
        bool isLeftover;
    } cases[] = {
        {"a dark word beside the zone", {500, 110, 600, 130}, true},
        {"a dark word over the edge of the band", {500, 120, 600, 140}, true},
        {"a dark word one pixel into the band", {500, 129, 600, 149}, false},
    };
    // The band of light text ends at 130 with its words, not at 140 with the zone. A dark word at
    // 120 to 140 is half inside it and fits no part; at 129 to 149 only one row is inside, and the
    // word still makes a line below.
    for (const auto& [what, rect, isLeftover] : cases) {
        SCOPED_TRACE(what);
        CMixedPage page;
        page.AddLine(50);
        page.AddLightLine(110);
        page.AddWord(rect);
        const CExtractedLines found = page.ExtractMixed();
        EXPECT_EQ(getInversions(found), isLeftover ? "DL" : "DLD");
        EXPECT_EQ(RectsOfAll(found.LeftoverFragments), isLeftover ? CRects{rect} : CRects());
    }
}

TEST(MixedInversionLinesExtractor, ZoneWithoutTextMakesNoBand)
{
    CMixedPage page;
    page.AddLine(50);
    page.AddZone({500, 40, 600, 80});
    // The quality of 0 keeps this fragment from counting as text. A band here would take the rows
    // of the dark line, as the zone reaches from 40 to 80.
    page.Add({520, 50, 580, 70}, 0)->IsInverted = true;
    const CExtractedLines found = page.ExtractMixed();
    EXPECT_EQ(getInversions(found), "D");
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), (CRects{{520, 50, 580, 70}}));
}

TEST(MixedInversionLinesExtractor, ZoneOfAnotherColumnMakesNoBand)
{
    CMixedPage page;
    page.AddLightLine(110);
    page.AddWord({600, 110, 700, 130});
    page.AddZone({590, 200, 710, 240});
    page.AddLightWord({600, 210, 700, 230});
    const auto objects = page.Create();
    const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*page.Region, objects);
    // Only the right column is read, though the cut is of the whole page. The light line at 110
    // lies outside it, so its zone mustn't claim the dark word on the same rows.
    const CRegionPtr column = Image::CreateRegion({500, 0, 1000, 600});
    const CExtractedLines found = CMixedInversionLinesExtractor(*column, *objects, cut).Extract();
    EXPECT_EQ(RectsOfAll(found.Lines), (CRects{{600, 110, 700, 130}, {600, 210, 700, 230}}));
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), CRects());
}

TEST(MixedInversionLinesExtractor, RepeatsRejectedLightStripsAndAddsTheRowsBetween)
{
    CMixedPage page;
    // A line that runs over a hole of the region is rejected.
    for (const int top : {100, 200, 400}) {
        page.AddLightLine(top);
        // The hole lies between the words, which end at 300 and begin again at 320, so it breaks
        // the line without touching a word.
        page.Region->SubtractRect({305, top + 5, 315, top + 15});
    }
    page.AddLine(320);
    EXPECT_EQ(page.ExtractMixed({.AddUncoveredStrips = false}).RejectedStrips,
        (CIntervals{{100, 120}, {200, 220}, {400, 420}}));
    // By default each rejected light strip comes twice, and {120, 200} is added, as no line was
    // read between the first two. The dark line at 320 lies between the last two, so there is no
    // {220, 400}.
    EXPECT_EQ(page.ExtractMixed().RejectedStrips,
        (CIntervals{{100, 120}, {100, 120}, {120, 200}, {200, 220}, {200, 220}, {400, 420}, {400, 420}}));
}

TEST(MixedInversionLinesExtractor, RejectedStripsThatTouchLeaveNoEmptyOne)
{
    CMixedPage page;
    page.AddZone({190, 90, 410, 150});
    for (const int top : {100, 120}) {
        for (const int left : {200, 320}) {
            const auto word = page.Add({left, top, left + 80, top + 20}, 1024);
            word->IsInverted = true;
            // The lines touch at 120, so the kernels stop 4 short of either end, which leaves 8
            // rows between them.
            word->KernelStart = top + 4;
            word->KernelEnd = top + 16;
        }
        page.Region->SubtractRect({305, top + 5, 315, top + 15});
    }
    // The strip between would be {120, 120}, which has no rows and is left out.
    EXPECT_EQ(page.ExtractMixed().RejectedStrips, (CIntervals{{100, 120}, {100, 120}, {120, 140}, {120, 140}}));
}

TEST(MixedInversionLinesExtractor, ReadsPrintWithoutBeingGivenACut)
{
    ::Test::CCanvas canvas(300, 220, 300);
    canvas.DrawColumn(20, 280, 30, 3, 13);
    canvas.Fill(15, 70, 285, 125);
    // The light print has to be drawn after the dark fill, which would otherwise cover it.
    canvas.DrawColumn(20, 280, 87, 3, 13, {.IsBold = true, .Darkness = 0});
    canvas.DrawColumn(20, 280, 145, 2, 13);
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));

    // The cut is null here, and the extractor has to find the same kind of order without it: three
    // dark lines, three light, two dark.
    const CExtractedLines found =
        CMixedInversionLinesExtractor(*page->GetIntermediateRegion(), *page, nullptr).Extract();
    EXPECT_EQ(getInversions(found), "DDDLLLDD");
    ExpectEachWordOnce(*page->GetContent()->WordFragments, found);
}

}
