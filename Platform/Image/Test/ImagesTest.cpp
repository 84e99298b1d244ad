#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace {

using namespace Image;

Vtl::CPtr<IImageServices> Services()
{
    return Vtl::CreateObject<IImageServices>(u"Image.ImageServices");
}

using CRuns = std::vector<CSInterval>;

void WriteRow(IRLEImageWriter& writer, const CRuns& runs)
{
    CSInterval* const row = writer.GetRowBuffer(static_cast<int>(runs.size()));
    CSInterval* const end = std::copy(runs.begin(), runs.end(), row);
    *end = EndOfRuns;
    writer.SetRowEnd(end + 1);
    writer.CloseRow();
}

CRuns ReadRow(IRLEImageReader& reader, int y)
{
    const CSInterval* row = reader.GetRow(y);
    return {row, FindEndOfRuns(row)};
}

TEST(BlackWhiteImage, RowsAreWrittenFromTheTop)
{
    const auto image = Services()->CreateBWImage(10, 3, 300);
    const auto writer = Vtl::CheckedCast<IRLEImageWriter>(image->GetWriter());
    const auto reader = Vtl::CheckedCast<IRLEImageReader>(image->GetReader());
    WriteRow(*writer, {{0, 1}, {2, 10}});
    WriteRow(*writer, {});
    EXPECT_EQ(ReadRow(*reader, 0), (CRuns{{0, 1}, {2, 10}}));
    for (const int y : {-1, 1, 2, 3}) // above, empty, not written yet, below
        EXPECT_EQ(ReadRow(*reader, y), CRuns{}) << y;

    EXPECT_EQ(ThrownError([&] { writer->CloseRow(); }), "InternalError"); // nothing was written
    WriteRow(*writer, {{3, 4}});
    EXPECT_EQ(ReadRow(*reader, 2), (CRuns{{3, 4}}));
    EXPECT_EQ(ThrownError([&] { WriteRow(*writer, {}); }), "InternalError"); // below the image
}

TEST(BlackWhiteImage, TheBufferHoldsAnyRow)
{
    constexpr int width = INT16_MAX, height = 5;
    const auto image = Services()->CreateBWImage(width, height, 300);
    const auto writer = Vtl::CheckedCast<IRLEImageWriter>(image->GetWriter());
    CRuns dots;
    for (int x = 0; x < width; x += 2)
        dots.push_back({x, x + 1});
    for (int y = 0; y < height; ++y) {
        CSInterval* const end = std::copy(dots.begin(), dots.end(), writer->GetRowBuffer());
        *end = EndOfRuns;
        writer->SetRowEnd(end + 1);
        writer->CloseRow();
    }
    for (int y = 0; y < height; ++y)
        EXPECT_EQ(ReadRow(*Vtl::CheckedCast<IRLEImageReader>(image->GetReader()), y), dots);
}

TEST(GrayAndColorImage, RowsKeepWhatIsWritten)
{
    const auto gray = Services()->CreateGrayImage(2, 2, 300, 4);
    const auto grayWriter = Vtl::CheckedCast<IGrayImageWriter>(gray->GetWriter());
    const auto grayReader = Vtl::CheckedCast<IGrayImageReader>(gray->GetReader());
    grayWriter->GetWritableRow(1)[1] = 200;
    EXPECT_EQ(std::vector(grayReader->GetRow(0), grayReader->GetRow(0) + 2), (std::vector<unsigned char>{0, 0}));
    EXPECT_EQ(std::vector(grayReader->GetRow(1), grayReader->GetRow(1) + 2), (std::vector<unsigned char>{0, 200}));
    for (const int y : {-1, 2})
        EXPECT_EQ(ThrownError([&] { grayReader->GetRow(y); }), "InternalError");

    const auto color = Services()->CreateColorImage(2, 2, 300, 4);
    const auto colorReader = Vtl::CheckedCast<IRGBImageReader>(color->GetReader());
    Vtl::CheckedCast<IRGBImageWriter>(color->GetWriter())->GetWritableRow(1)[2] = 7;
    EXPECT_EQ(std::vector(colorReader->GetRow(0), colorReader->GetRow(0) + 6), std::vector<unsigned char>(6, 255));
    EXPECT_EQ(std::vector(colorReader->GetRow(1), colorReader->GetRow(1) + 6),
        (std::vector<unsigned char>{255, 255, 7, 255, 255, 255}));
}

TEST(AnyImage, Sides)
{
    EXPECT_EQ(Services()->CreateColorImage(0, 0, 300, 4)->GetWidth(), 0);
    EXPECT_EQ(ThrownError([] { Services()->CreateBWImage(32768, 1, 300); }), "InternalError");
    EXPECT_EQ(ThrownError([] { Services()->CreateGrayImage(1, -1, 300, 4); }), "InternalError");
}

TEST(ImageServices, RunLengthDataAndInk)
{
    const auto image = Services()->CreateBWImage(10, 3, 300);
    const auto writer = Vtl::CheckedCast<IRLEImageWriter>(image->GetWriter());
    WriteRow(*writer, {{1, 3}});
    WriteRow(*writer, {{1, 3}, {5, 10}});

    const auto data = Services()->GetRunLengthData(image);
    EXPECT_EQ(std::vector(data->GetRows(), data->GetRows() + 6),
        (CRuns{{1, 3}, EndOfRuns, {1, 3}, {5, 10}, EndOfRuns, EndOfRuns})); // the last row was never written
    const auto ink = Services()->CreateInkRegion(image);
    EXPECT_EQ(ink->GetArea(), 9);
    EXPECT_EQ(ink->GetBoundingRect(), (Vtl::CRect{1, 0, 10, 2}));
    EXPECT_EQ(
        ThrownError([] { Services()->CreateInkRegion(Services()->CreateGrayImage(1, 1, 300, 4)); }), "InternalError");
}

}
