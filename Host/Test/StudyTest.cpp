// What the study of the judges rests on: how a layout is rated, and how answers are turned round.

#include "Host/Study/Truth.h"
#include "Host/Study/WatchedJudges.h"
#include "Platform/Classification/Src/DefaultModels.h"
#include "Platform/Vantle/Module.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <fstream>
#include <random>

using namespace Study;

namespace {

CFoundRegion at(TRegionType type, const Vtl::CRect& rect)
{
    return {type, {rect}};
}

// A grid of cells; it is told where its rows and columns end, but for the last ones.
Vtl::CPtr<Corvaine::ITableBlock> createTable(const std::vector<int>& rows, const std::vector<int>& columns)
{
    const Vtl::CPtr<Corvaine::ITableBlock> table = new Corvaine::ITableBlock;
    for (const int y : rows)
        table->AddHorizontalSeparator(y);
    for (const int x : columns)
        table->AddVerticalSeparator(x);
    for (int row = 0; row <= std::ssize(rows); ++row) {
        for (int column = 0; column <= std::ssize(columns); ++column)
            table->AddCellSpan(column, 1, row, 1);
    }
    return table;
}

}

TEST(Study, RatesALayoutByTheInkThatIsWhereItBelongs)
{
    // Two columns of text above a table, all of thin upright strokes.
    const Vtl::CRect left{0, 0, 200, 200}, right{220, 0, 420, 200}, table{0, 220, 420, 400};
    ::Test::CCanvas canvas(420, 400, 72); // a pixel a point
    for (const Vtl::CRect& rect : {left, right, table}) {
        for (int x = rect.left + 8; x < rect.right - 8; x += 12)
            canvas.Fill(x, rect.top, x + 2, rect.bottom);
    }
    const auto path = std::filesystem::path(testing::TempDir()) / "StudyTest.json";
    std::ofstream(path) << R"({"regions": [{"type": "text", "rects": [[0, 0, 200, 200]]},
        {"type": "text", "rects": [[220, 0, 420, 200]]}, {"type": "table", "rects": [[0, 220, 420, 400]]}]})";
    const CTruth truth(path, canvas.GetImage(Image::IT_Gray));

    const struct {
        const char* Name;
        std::vector<CFoundRegion> Found;
        double Text, Table;
        int FoundTables, RightTables;
    } cases[] = {
        {"right", {at(RT_Text, left), at(RT_Text, right), at(RT_Table, table)}, 1, 1, 1, 1},
        {"paragraphs under each other",
            {at(RT_Text, {0, 0, 200, 100}), at(RT_Text, {0, 100, 200, 200}), at(RT_Text, right), at(RT_Table, table)},
            1, 1, 1, 1},
        {"columns joined", {at(RT_Text, {0, 0, 420, 200}), at(RT_Table, table)}, 0, 1, 1, 1},
        {"a column lost, the table taken for a picture", {at(RT_Text, left), at(RT_Picture, table)}, 0.5, 0, 0, 0},
        {"half a table, and text for another",
            {at(RT_Table, left), at(RT_Text, right), at(RT_Table, {0, 220, 420, 310})}, 0.5, 0.5, 2, 0},
        {"nothing", {}, 0, 0, 0, 0},
    };
    for (const auto& layout : cases) {
        SCOPED_TRACE(layout.Name);
        const CRating rating = truth.Rate(layout.Found, /*skew*/ 0);
        EXPECT_NEAR(rating.Right[RT_Text], layout.Text, 0.03);
        EXPECT_NEAR(rating.Right[RT_Table], layout.Table, 0.03);
        EXPECT_EQ(rating.Right[RT_Picture], -1); // there is none
        EXPECT_EQ(rating.FoundTables, layout.FoundTables);
        EXPECT_EQ(rating.RightTables, layout.RightTables);
    }
}

TEST(Study, RatesTheCellsOfTablesByTheirNeighbours)
{
    // Two rows of two cells, each a thick stroke.
    ::Test::CCanvas canvas(200, 100, 72);
    for (const int x : {20, 120}) {
        for (const int y : {8, 60})
            canvas.Fill(x, y, x + 40, y + 32);
    }
    const auto path = std::filesystem::path(testing::TempDir()) / "StudyTest.json";
    std::ofstream(path) << R"({"regions": [{"type": "table", "rects": [[0, 0, 200, 100]], "cells": [
        {"row": 0, "rows": 1, "column": 0, "columns": 1, "rect": [16, 4, 64, 44]},
        {"row": 0, "rows": 1, "column": 1, "columns": 1, "rect": [116, 4, 164, 44]},
        {"row": 1, "rows": 1, "column": 0, "columns": 1, "rect": [16, 56, 64, 96]},
        {"row": 1, "rows": 1, "column": 1, "columns": 1, "rect": [116, 56, 164, 96]}]}]})";
    const CTruth truth(path, canvas.GetImage(Image::IT_Gray));

    const struct {
        const char* Name;
        std::vector<int> Rows, Columns; // where they end
        double Cells;
    } cases[] = {
        {"right", {50}, {90}, 1},
        {"an empty column between", {50}, {80, 100}, 1},
        {"the rows joined", {}, {90}, 0},                           // one pair, and a wrong one
        {"the first column cut", {50}, {40, 90}, 2. * 1 / (4 + 7)}, // only the second column is as it was
        {"no cells", {}, {}, 0},
    };
    for (const auto& table : cases) {
        SCOPED_TRACE(table.Name);
        const CFoundRegion region{RT_Table, {{0, 0, 200, 100}}, createTable(table.Rows, table.Columns)};
        EXPECT_NEAR(truth.Rate({region}, /*skew*/ 0).Cells, table.Cells, 1e-9);
    }
}

TEST(Study, FollowsTheSlantingLinesOfTables)
{
    // Two rows that rise by 1 in 10 to the right, so that the second one ends higher than the first one begins.
    constexpr int width = 600, height = 160, rise = 10;
    ::Test::CCanvas canvas(width, height, 72);
    std::string cells;
    for (const int row : {0, 1}) {
        for (const int column : {0, 1, 2}) {
            const int x = 20 + 260 * column, y = 80 + 40 * row - x / rise;
            canvas.Fill(x, y, x + 40, y + 16);
            cells += R"(, {"rows": 1, "columns": 1, "row": )" + std::to_string(row) + R"(, "column": )" +
                     std::to_string(column) + R"(, "rect": [)" + std::to_string(x - 4) + ", " + std::to_string(y - 4) +
                     ", " + std::to_string(x + 44) + ", " + std::to_string(y + 20) + "]}";
        }
    }
    const auto path = std::filesystem::path(testing::TempDir()) / "StudyTest.json";
    std::ofstream(path) << R"({"regions": [{"type": "table", "rects": [[0, 0, 600, 160]], "cells": [)"
                        << cells.substr(2) << "]}]}";
    const CTruth truth(path, canvas.GetImage(Image::IT_Gray));
    // In the middle, at 300, the first row ends at 80 + 16 - 30 and the second one begins at 90.
    const CFoundRegion table{RT_Table, {{0, 0, width, height}}, createTable({78}, {170, 430})};
    const double degrees = 5.711; // its tangent is 1 in 10
    EXPECT_EQ(truth.Rate({table}, degrees).Cells, 1);
    EXPECT_LT(truth.Rate({table}, 0).Cells, 0.5);
}

TEST(Study, APairTurnedRoundIsTheSameQuestion)
{
    CWatchedJudges judges;
    const auto ask = [&](double votes) {
        Velmora::CTempObjectFeatures features;
        features.AddFeatureValue(u"DiffByRows", 0);
        features.AddFeatureValue(u"DiffByText", votes);
        return judges.Note("Tables", /*isPair*/ true, /*isRank*/ false, features.ToObjectFeatures(), 512 + votes);
    };
    EXPECT_EQ(ask(20), 532);
    EXPECT_EQ(ask(-20), 492);
    ASSERT_EQ(judges.Questions.size(), 1u);
    const auto& [key, question] = *judges.Questions.begin();
    EXPECT_EQ(question.Count, 2);
    EXPECT_EQ(question.Answer, 532);

    judges.Orders[key] = 0;
    EXPECT_EQ(ask(20), 0);
    EXPECT_EQ(ask(-20), 1024);
    EXPECT_EQ(ask(10), 522);
}

// What a rule reads is found out by a single call. One that decides before it has read everything would miss a feature
// on some pages only.
TEST(Study, ARuleReadsAllItsFeaturesOnEveryPath)
{
    using namespace Velmora;
    Vtl::LoadModule("libSegmentation.so"); // it registers the features
    std::mt19937 random(1);
    for (const auto& [family, name] : GetRuleModelNames()) {
        const auto model = CreateDefaultModel(family, name);
        const auto* classifier = dynamic_cast<const IClassifier*>(&*model);
        if (classifier == nullptr)
            continue; // a regressor reads whatever it is offered
        const CFeaturesSet& set = classifier->GetFeaturesSet();
        const auto answerOne = [&] {
            constexpr double values[] = {0, 0, 0.1, 0.5, 1, 1, 2, 10, 100, -1, -100};
            CTempObjectFeatures features;
            for (int i = 0; i < set.Size(); ++i)
                features.AddFeatureValue(set.GetName(i), values[random() % std::size(values)]);
            classifier->EstimateProbability(features.ToObjectFeatures(), 0);
        };
        EXPECT_EQ(ThrownError([&] {
            for (int i = 0; i < 1000; ++i)
                answerOne();
        }),
            "")
            << Vtl::ToUtf8(name);
    }
}
