/*
 * Checks how pictures, screenshots, seals and signatures turn what is known about them into a
 * quality, a rectangle and a region. Pictures and screenshots are filled through setters, and
 * their quality is read after Update() or CalculateQuality(). Seals and signatures get their kind
 * and quality on creation and are then combined in pairs by Merge(). Every case works on objects
 * of its own, so nothing set in one can reach the next.
 */
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/SealSignatureDocumentModelObject.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

namespace Velmora {

static const CSRect place(100, 100, 300, 200);

static Vtl::CPtr<CPictureDocumentModelObject> createPicture()
{
    return CPictureDocumentModelObject::Create(Image::CreateRegion(place), ::Test::CPlacedPage().Create());
}

TEST(PictureDocumentModelObject, QualityJoinsWhatIsKnown)
{
    // Classifiers at 512 and 1024 leave a quarter of a base of 1024 untouched and halve the rest:
    // 256 + 768 / 2 = 640. A picture of the source document closes all but an eighth of the 384
    // still missing: 1024 - 48 = 976.
    constexpr CQuality unknown = CQuality::UndefinedQuality;
    const struct {
        const char* what;
        CQuality base, descriptive, pictureVsText;
        bool hasXPicture;
        // What matters is the growth from the first number to the second. In the first pair 10 to
        // 15 is worth 512 by itself, and 10 to 20 lifts a quality of 0 to 512. The second pair
        // must go from 10 to 30 for the same 512.
        CInnerTextCounts first, second;
        int quality;
    } cases[] = {
        {"the base alone", CQuality(700), unknown, unknown, false, {}, {}, 700},
        {"classifiers lower a base by three quarters at most", CQuality(1024), CQuality(512), CQuality(1024), false, {},
            {}, 640},
        {"a picture of the source document", CQuality(1024), CQuality(512), CQuality(1024), true, {}, {}, 976},
        {"no sign of a picture", unknown, CQuality(0), CQuality(1024), false, {}, {}, 0},
        {"counts alone", unknown, unknown, unknown, false, {10, 15}, {}, 512},
        {"counts lift by half", unknown, CQuality(0), CQuality(1024), false, {10, 20}, {}, 512},
        {"the second counts are asked for more", unknown, unknown, unknown, false, {}, {10, 30}, 512},
        {"anything is more than nothing", unknown, unknown, unknown, false, {0, 3}, {0, 0}, 1024},
    };
    for (const auto& [what, base, descriptive, pictureVsText, hasXPicture, first, second, quality] : cases) {
        SCOPED_TRACE(what);
        const auto picture = createPicture();
        picture->SetBaseQuality(base);
        picture->SetClassifierQualities(descriptive, pictureVsText);
        picture->SetInnerTextCounts(first, second);
        // A null entry is enough here to raise the quality from 640 to 976.
        if (hasXPicture)
            picture->AddXPicture(nullptr);
        // Has to follow the last setter, as the quality is joined here from all that was set
        // before.
        picture->Update();
        EXPECT_EQ(picture->GetQuality(), CQuality(quality));
    }
    EXPECT_NE(ThrownError([] { createPicture()->Update(); }), "") << "nothing is known";
}

TEST(PictureDocumentModelObject, FrameAndCaptionsWidenThePicture)
{
    const auto picture = createPicture();
    picture->SetBaseQuality(CQuality::BestQuality);
    picture->Update();
    EXPECT_FALSE(picture->HasFrame());

    CSeparatorsBox frame;
    // Sticks out of the picture by 10 pixels at the left and right but ends 10 short of it at the
    // top and bottom. The common rectangle therefore takes its sides from the frame and its top
    // and bottom from the picture.
    frame.Rect = {90, 110, 310, 190};
    picture->SetSeparatorsBox(frame);
    // A new frame makes the earlier result stale, and reading the quality throws until the next
    // Update().
    EXPECT_NE(ThrownError([&] { picture->GetQuality(); }), "") << "out of date";
    picture->Update();
    EXPECT_TRUE(picture->HasFrame());
    EXPECT_EQ(picture->GetRect(), CSRect(90, 100, 310, 200));

    // A caption moves the bottom of GetRect() from 200 to 220 at once, while the rectangle of the
    // region still ends at 200. Unlike a frame, it needs no further Update().
    picture->SetCaption(
        CCaption(::Test::MakeParagraph(::Test::MakeLines(*picture->GetSource(), {{100, 210, 300, 220}}))), CS_Below);
    EXPECT_EQ(picture->GetRect(), CSRect(90, 100, 310, 220));
    EXPECT_EQ(picture->GetRegion().Rect, CSRect(90, 100, 310, 200));
    EXPECT_EQ(picture->GetQuality(), CQuality::BestQuality) << "still up to date";
}

TEST(ScreenshotDocumentModelObject, QualityAsksForADarkerGround)
{
    // All but the darkness of the ground and the number of buttons is held fixed, so that a
    // difference in the result can come from these two alone.
    const auto calculate = [](unsigned char groundDarkness, int buttonsCount = 0) {
        const auto screenshot =
            CScreenshotDocumentModelObject::CreateScreenshotObject(place, ::Test::CPlacedPage().Create());
        screenshot->SetFrameQuality(CQuality::BestQuality);
        screenshot->SetHeader({{100, 100, 300, 120}, /*IsStrip*/ true, CQuality::BestQuality, CQuality(512)});
        screenshot->SetInnerText(10, CQuality::BestQuality);
        screenshot->SetDarkness(groundDarkness, 0);
        screenshot->SetButtons(Vtl::CArray<CSRect>(buttonsCount));
        screenshot->CalculateQuality();
        EXPECT_EQ(screenshot->GetHeaderHeight(), 20);
        // A header with a quality of 512 keeps its height but isn't approved.
        EXPECT_FALSE(screenshot->HasApprovedHeader());
        return screenshot->GetQuality().Value();
    };
    // A darkness of 11 against 0 gives the full quality. A darkness of 3 earns no more than no
    // difference at all, 563 in both cases.
    EXPECT_EQ(calculate(11), 1024);
    EXPECT_EQ(calculate(3), 563);
    EXPECT_EQ(calculate(3, /*buttonsCount*/ 2), 563); // buttons count in a likely window only
    EXPECT_EQ(calculate(0), 563);
}

TEST(SealSignatureDocumentModelObject, MergingKeepsTheExactShape)
{
    const auto page = ::Test::CPlacedPage().Create();
    const auto create = [&](const Vtl::CRect& rect, TPageObject kind, int quality) {
        return CSealSignatureDocumentModelObject::Create(
            {rect, CClassificationTarget(Vtl::UnicodeStr(kind)), CQuality(quality)}, page);
    };
    const auto seal = create({100, 100, 200, 200}, PO_Seal, 700);
    const auto inner = create({120, 120, 180, 180}, PO_Signature, 900);
    const auto apart = create({300, 100, 400, 150}, PO_Signature, 800);
    EXPECT_TRUE(seal->IsSeal() && !seal->IsSignature());

    // The signature lies within the seal, so the rectangle stays that of the seal. The result is
    // of both kinds and takes the higher of the qualities 700 and 900.
    const auto nested = CSealSignatureDocumentModelObject::Merge(*inner, *seal);
    EXPECT_TRUE(nested->IsSeal() && nested->IsSignature());
    EXPECT_EQ(nested->GetBestQuality(), CQuality(900));
    EXPECT_EQ(nested->GetRect(), seal->GetRect());

    // The two lie apart. Their region has an area of 10000 + 5000 = 15000, half of the 300 x 100
    // rectangle around them, so the gap between them isn't filled.
    const auto pair = CSealSignatureDocumentModelObject::Merge(*seal, *apart);
    ASSERT_TRUE(pair->Region);
    EXPECT_EQ(pair->Region->GetArea(), 100 * 100 + 100 * 50);
    EXPECT_NE(ThrownError([&] { CSealSignatureDocumentModelObject::Merge(*pair, *seal); }), "")
        << "they have a located object in common";
}

}
