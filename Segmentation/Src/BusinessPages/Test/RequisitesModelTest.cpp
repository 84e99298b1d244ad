/*
 * Draws whole pages and has CRequisitesDocumentModelGenerator read them, to check what its
 * instance says of the two parties, their seals and the frame around them. The pages share a
 * column of text on top with the particulars below it; each test then adds seals, signatures,
 * rules or more text before reading. Drawing is done in points, while the rectangles of the result
 * are in pixels at 150 dpi.
 */
#include "BusinessPages/Requisites/RequisitesDocumentModelGenerator.h"

#include "BusinessPages/Requisites/RequisitesDocumentModelInstance.h"
#include "PageModels/Test/PrintedPage.h"
#include "Pictures/Test/DrawnInk.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// A contract that ends with what both parties say of themselves, in rows 15 points apart from y = 300 on.
CCanvas drawContract()
{
    static const char* const particulars[][2] = {
        {"The seller", "The buyer"},
        {"Harbour Trading Company", "M. Whitfield"},
        {"14 Quay Street", "7 Mill Lane, Upper Norwood"},
        {"Port Anders", "Port Anders"},
        {"Account 40817 22", "Account 3310 9984 17"},
    };
    CCanvas canvas(500, 620, 150);
    canvas.DrawColumn(50, 450, 60, 16, 13);
    double baseLine = 300;
    for (const auto& [left, right] : particulars) {
        canvas.DrawText(50, baseLine, left);
        canvas.DrawText(270, baseLine, right);
        baseLine += 15;
    }
    return canvas;
}

// 130 points wide and 50 high, highest in the middle.
void drawSignature(CCanvas& canvas, double left, double top)
{
    // The parts are 50 wide and begin 40 apart, so neighbours overlap by 10 and the whole is 2 *
    // 40 + 50 = 130 wide. The outer ones are 20 high and begin 15 lower, which leaves the middle
    // one to reach highest and lowest.
    for (const int part : {0, 1, 2})
        ::Test::DrawHandwriting(canvas, left + 40 * part, part == 1 ? top : top + 15, 50, part == 1 ? 50 : 20, 0.5);
}

CDocumentModelInstances read(const CCanvas& canvas)
{
    CDocumentModelContext context = ::Test::MakeContext(canvas);
    context.AnalysisFlags = AF_CanUseLocatingClassifier;
    return ::Test::Read<CRequisitesDocumentModelGenerator>(context);
}

}

TEST(RequisitesModel, ASignatureCanStandForAParty)
{
    CCanvas canvas(500, 620, 150);
    canvas.DrawColumn(50, 450, 60, 16, 13);
    for (const int row : {0, 1, 2})
        canvas.DrawText(50, 300 + 15 * row, "Harbour Trading Company");
    // The right side has no text at all, only this signature from 280 to 330 and a thin rule below
    // it. The party must still be found, with no lines of its own.
    drawSignature(canvas, 290, 280);
    canvas.Fill(270, 338, 440, 339);
    const auto instances = read(canvas);
    ASSERT_EQ(instances.Size(), 1);
    const auto& requisites = dynamic_cast<const CRequisitesDocumentModelInstance&>(*instances[0]).GetRequisites();
    EXPECT_EQ(requisites.GetLeftLines().Size(), 3);
    EXPECT_EQ(requisites.GetRightLines().Size(), 0);
}

TEST(RequisitesModel, WhatFollowsBelowTheSealIsReadOnItsOwn)
{
    CCanvas canvas = drawContract();
    ::Test::DrawSeal(canvas, 100, 420, 38);
    canvas.DrawColumn(50, 450, 540, 3, 13);
    const auto instances = read(canvas);
    ASSERT_EQ(instances.Size(), 1);
    // In pixels: 79500 / 72 = 1104. It lies between the seal and the column added at 540, so the
    // requisites must end above it, while the region covered by the whole instance must reach
    // below it.
    const int top = 530 * 150 / 72;
    EXPECT_LT(
        dynamic_cast<const CRequisitesDocumentModelInstance&>(*instances[0]).GetRequisites().GetRect().bottom, top);
    EXPECT_GT(GetRegionRect(*instances[0]->GetCoveredRegion()).bottom, top);
}

TEST(RequisitesModel, FindsTheParticularsOfBothParties)
{
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        int leftLinesCount; // with the word in the seal: it can be read
        int sealsCount;
        bool isFramed;
    } cases[] = {
        {"plain", [](CCanvas&) {}, 5, 0, false},
        {"stamped and signed",
            [](CCanvas& canvas) {
                ::Test::DrawSeal(canvas, 100, 420, 38);
                drawSignature(canvas, 290, 380);
            },
            6, 2, false},
        {"in a frame",
            [](CCanvas& canvas) {
                canvas.DrawFrame(40, 280, 460, 480);
                // It divides the frame between the columns, which begin at 50 and 270.
                canvas.Fill(255, 280, 256, 480);
                ::Test::DrawSeal(canvas, 100, 420, 38);
            },
            6, 1, true},
    };
    for (const auto& [what, draw, leftLinesCount, sealsCount, isFramed] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawContract();
        draw(canvas);
        const auto instances = read(canvas);
        EXPECT_EQ(instances.Size(), 1);
        // The check above doesn't stop the test, so an empty result must be left here before its
        // first element is used; the other cases still run.
        if (instances.empty())
            continue;
        const auto& instance = dynamic_cast<const CRequisitesDocumentModelInstance&>(*instances[0]);
        EXPECT_EQ(instance.GetRequisites().GetLeftLines().Size(), leftLinesCount);
        EXPECT_EQ(instance.GetRequisites().GetRightLines().Size(), 5);
        EXPECT_EQ(instance.GetSealsAndSignatures().Size(), sealsCount);
        EXPECT_EQ(instance.GetRequisites().GetFrame()[S_Left] != nullptr, isFramed);
        // The column that drawContract puts above the particulars is read as an instance of its
        // own.
        EXPECT_NE(instance.GetInstanceAbove(), nullptr);
    }
}
