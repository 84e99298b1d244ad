/*
 * Runs the search for shadows from a drawn page to its result: a canvas becomes an image, page
 * objects are made from it, and FindShadows or the shadow model works on their intermediate
 * region. Dark edges and a slice of the next page have to be cut off without losing text, while
 * clean pages and gray pictures at the edge must yield nothing. A model has to be initialized with
 * a context before it is asked for readings.
 */
#include "Shadows/ShadowDocumentModelGenerator.h"
#include "Shadows/ShadowDocumentModelInstance.h"
#include "Shadows/ShadowExpert.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// An A4 page of 100 dpi: 825 x 1169 pixels, its text from 100 to 725 and from 125 to 1000. A page number below.
CCanvas printPage()
{
    // The canvas is measured in points, 72 to the inch: 594 * 100 / 72 = 825 pixels, and the
    // column from 72 to 522 becomes 100 to 725.
    CCanvas page(594, 842, 100);
    page.DrawColumn(72, 522, 100, 45, 14);
    page.DrawText(290, 780, "17");
    return page;
}

CDocumentModelContext readContext(const CCanvas& page, Image::TImageType type = Image::IT_BlackWhite)
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(page.GetImage(type), Test::InLanguage("en"));
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    // The reading of the shadow model wraps one of the text-only model, so both are enabled.
    context.EnabledModels = {DMK_ShadowModel, DMK_TextOnlyModel};
    return context;
}

std::optional<CShadowOnDocument> findShadows(const CCanvas& page)
{
    const CDocumentModelContext context = readContext(page);
    return FindShadows(context.GetRegion(), context.PageObjects, context.Recognizer);
}

}

TEST(FindShadows, CutsOffWhatTheScannerAdded)
{
    const CSRect text(100, 125, 725, 1084); // with the page number
    // The shadows are the drawn points in pixels, rounded inwards: 560 * 100 / 72 = 777.8 gives
    // 778, and 30 * 100 / 72 = 41.7 gives 41.
    const struct {
        const char* what;
        void (*addShadow)(CCanvas& page);
        CSRect shadow;
        bool isUncontested = true;
    } cases[] = {
        {"a dark edge", [](CCanvas& page) { page.Fill(560, 0, 594, 842); }, {778, 0, 825, 1169}},
        {"the corner of the glass",
            [](CCanvas& page) {
                page.Fill(0, 0, 30, 842);
                page.Fill(0, 0, 594, 25);
            },
            {0, 0, 41, 1169}},
        {"the next page",
            [](CCanvas& page) {
                for (int y = 100; y < 720; y += 14)
                    page.DrawText(566, y, y % 4 == 0 ? "The st" : "and th");
            },
            {787, 0, 825, 1169}, /*isUncontested*/ false}, // it is text after all
    };
    for (const auto& [what, addShadow, shadow, isUncontested] : cases) {
        SCOPED_TRACE(what);
        CCanvas page = printPage();
        addShadow(page);
        const auto found = findShadows(page);
        // The checks below dereference the result, so the test has to end here if there is none.
        ASSERT_TRUE(found);
        EXPECT_TRUE(found->Region->ContainsRect(text));
        EXPECT_FALSE(found->Region->IntersectsRect(shadow));
        EXPECT_EQ(found->IsUncontested, isUncontested);
    }
    EXPECT_FALSE(findShadows(printPage()));
    EXPECT_FALSE(findShadows(CCanvas(594, 842, 100)));
}

// Such a picture is all ink in black and white, as a dark edge is.
TEST(FindShadows, KeepsSoftGrayPicturesThatRunOffThePage)
{
    for (const CSRect& place : {CSRect(0, 300, 220, 520), CSRect(374, 300, 594, 520), CSRect(180, 0, 400, 220)}) {
        SCOPED_TRACE(place);
        CCanvas page(594, 842, 100);
        page.DrawColumn(72, 522, place.top == 0 ? 250 : 100, place.top == 0 ? 3 : 14, 14);
        // Text runs beside the picture with a gap of 20 points: from 240 on next to one that ends
        // at 220, up to 354 next to one that starts at 374.
        if (place.top > 0)
            page.DrawColumn(place.left == 0 ? 240 : 72, place.left == 0 ? 522 : 354, 310, 15, 14);
        page.DrawColumn(72, 522, 550, 14, 14);
        page.Paint(
            place.left, place.top, place.right, place.bottom, [](double x, double y) { return 130 + 80 * x * y; });
        const CDocumentModelContext context = readContext(page, Image::IT_Gray);
        const auto shadows = FindShadows(context.GetRegion(), context.PageObjects, context.Recognizer);
        // The message is only evaluated if the check fails, that is, when there is a value to
        // dereference.
        EXPECT_FALSE(shadows) << GetRegionRect(*shadows->Region);
    }
}

TEST(ShadowModel, ReadsThePageWithoutItsShadowOnce)
{
    CCanvas page = printPage();
    const auto getNextReading = [](CDocumentModelGenerator& model) {
        return model.GetNextInstanceAtLeast(CQuality::WorstQuality);
    };
    const Vtl::CPtr<CDocumentModelGenerator> cleanModel = new CShadowDocumentModelGenerator;
    // The clean reading has to come before the edge is painted, as both use the same canvas.
    cleanModel->Initialize(readContext(page));
    EXPECT_EQ(getNextReading(*cleanModel), nullptr);

    page.Fill(560, 0, 594, 842); // a seventeenth of the page: the most that counts is a twelfth
    const Vtl::CPtr<CDocumentModelGenerator> model = new CShadowDocumentModelGenerator;
    model->Initialize(readContext(page));
    const auto reading = getNextReading(*model);
    ASSERT_NE(reading, nullptr);
    const CDocumentModelInstance& body = *reading->GetWrappedInstance();
    EXPECT_EQ(body.GetKind(), DMK_TextOnlyModel);
    EXPECT_GE(reading->GetQuality(), body.GetCombinedQuality());
    EXPECT_EQ(reading->GetFoundLayout()->PageRect, GetRegionRect(*body.GetRegion()));
    EXPECT_LT(reading->GetFoundLayout()->PageRect.right, 778);
    // One reading is all the model offers here; asked again, it returns null.
    EXPECT_EQ(getNextReading(*model), nullptr);
}
