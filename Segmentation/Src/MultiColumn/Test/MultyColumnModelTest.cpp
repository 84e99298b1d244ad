#include "MultiColumn/MultyColumnDocumentModelGenerator.h"

#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

void drawColumns(CCanvas& canvas, int count)
{
    const double step = 420. / count;
    for (int i = 0; i < count; ++i)
        canvas.DrawColumn(40 + i * step, 40 + (i + 1) * step - 20, 60, 38, 13);
}

}

TEST(MultyColumnModel, Columns)
{
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        int columnsCount; // 0: none
    } cases[] = {
        {"one", [](CCanvas& page) { drawColumns(page, 1); }, 0},
        {"two", [](CCanvas& page) { drawColumns(page, 2); }, 2},
        {"three", [](CCanvas& page) { drawColumns(page, 3); }, 3},
        {"of different widths",
            [](CCanvas& page) {
                page.DrawColumn(40, 250, 60, 38, 13);
                page.DrawColumn(270, 440, 60, 38, 13);
            },
            2},
        {"an empty page", [](CCanvas&) {}, 0},
        {"a picture",
            [](CCanvas& page) {
                page.Paint(50, 50, 400, 500, [](double x, double y) { return x * y > 0.25 ? 255 : 0; });
            },
            0},
    };
    for (const auto& [what, draw, columnsCount] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(480, 600, 150);
        draw(canvas);
        const auto instances = ::Test::Read<CMultyColumnDocumentModelGenerator>(::Test::MakeContext(canvas));
        ASSERT_EQ(instances.empty(), columnsCount == 0);
        if (columnsCount != 0) {
            EXPECT_EQ(instances.Size(), 1); // a good one is enough
            const auto& instance = dynamic_cast<const CMultyColumnDocumentModelInstance&>(*instances[0]);
            EXPECT_EQ(instance.GetColumns().Size(), columnsCount);
        }
    }
}

// Equal generators compute only once: the models that are enabled beside them make no difference.
TEST(MultyColumnModel, IsEqualTo)
{
    CCanvas canvas(480, 600, 150);
    drawColumns(canvas, 2);
    CDocumentModelContext context = ::Test::MakeContext(canvas);
    const auto start = [&] {
        const Vtl::CPtr<CDocumentModelGenerator> generator = new CMultyColumnDocumentModelGenerator;
        generator->Initialize(context);
        return generator;
    };
    const auto first = start();
    context.EnabledModels = DMK_MultyColumnModel;
    EXPECT_TRUE(first->IsEqualTo(*start()));
    context.AnalysisFlags |= AF_ProhibitIncuts;
    EXPECT_FALSE(first->IsEqualTo(*start()));
}
