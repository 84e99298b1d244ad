/*
 * Puts a window, pointer rules and words on a made-up page and checks which words come out as
 * texts of callouts. Rules and words have to be added before Find is called, since it builds the
 * text lines from what the page holds at that moment.
 */
#include "Pictures/Callouts/CalloutsFinder.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/PlacedPage.h"

using namespace Velmora;

namespace {

constexpr int textHeight = 20;
constexpr CSRect window(200, 200, 600, 400);

// A window whose drawing goes on 120 pixels further down.
class CCalloutsPage : public ::Test::CPlacedPage {
public:
    // The member page is already created when this body runs. The text at 490 to 510 in the cases
    // lies inside this component, but outside the window, and still has to be found.
    CCalloutsPage() { page->GetContent()->DrawnComponents->Add(new CRasterComponent({200, 200, 600, 520})); }

    // The rectangles of the callout's texts.
    std::vector<CSRect> Find() const
    {
        const auto screenshot = CScreenshotDocumentModelObject::CreateScreenshotObject(window, page);
        screenshot->SetFrameQuality(CQuality::BestQuality);
        screenshot->SetHeader({{200, 200, 600, 220}, true, CQuality::BestQuality, CQuality::BestQuality});
        screenshot->SetInnerText(textHeight, CQuality::BestQuality);
        screenshot->CalculateQuality();

        CWords words;
        for (const auto& word : *Content->WordFragments)
            words.Add(&*word);
        const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
        std::vector<CSRect> texts;
        for (const CCallout& callout : CCalloutsFinder(*page, *Region, *lines, textHeight, {}).Find({screenshot}))
            for (const auto& text : callout.Texts)
                texts.push_back(text->GetRect());
        return texts;
    }

private:
    const CPagePtr page = Create();
};

}

TEST(CalloutsFinder, TextsAtPointers)
{
    // The first two texts begin 10 pixels behind the end of their pointer, the third one 50. In
    // the fourth case the pointer starts at 410, 10 pixels below the window's edge at 400.
    const struct {
        const char* what;
        CSRect pointer, text;
        bool isCallout;
    } cases[] = {
        {"below", {300, 400, 302, 480}, {260, 490, 340, 510}, true},
        {"on the right", {600, 300, 640, 302}, {650, 290, 730, 310}, true},
        {"too far behind the pointer", {300, 400, 302, 440}, {260, 490, 340, 510}, false},
        {"the pointer starts away from the window", {300, 410, 302, 480}, {260, 490, 340, 510}, false},
        {"the text touches the window", {300, 400, 302, 480}, {260, 405, 298, 425}, false},
    };
    for (const auto& [what, pointer, text, isCallout] : cases) {
        SCOPED_TRACE(what);
        CCalloutsPage page;
        page.AddRule(pointer);
        page.AddWord(text);
        EXPECT_EQ(page.Find(), isCallout ? std::vector{text} : std::vector<CSRect>());
    }
}

TEST(CalloutsFinder, NotInRunningText)
{
    // Beside the window, between a callout above and one below it, there is a line of 7 text heights or some more.
    for (const int right : {760, 761}) {
        // From 620 to 760 the word is 140 pixels long, just 7 times 20, and both callouts stay.
        // One pixel more makes it running text, which takes away the callout above and the one
        // below together.
        SCOPED_TRACE(right);
        CCalloutsPage page;
        page.AddRule({300, 160, 302, 200});
        page.AddWord({260, 130, 340, 150});
        page.AddRule({590, 400, 592, 480});
        page.AddWord({560, 490, 640, 510});
        page.AddWord({620, 250, right, 270});
        EXPECT_EQ(page.Find().size(), right == 760 ? 2u : 0u);
    }
}
