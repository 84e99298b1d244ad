/*
 * Checks that a page image whose runs know their components can be cut to a rectangle and to
 * chosen components. Pages are drawn from strings by draw, which fills the run image and the table
 * of owners side by side, and results are turned back into strings by print. Expected images can
 * therefore be read straight from the tests.
 */
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Objects/PageImages.h"
#include "Platform/Vantle/Registry.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Vtl::CPtr;

namespace {

// A letter is a pixel of the component with that index: A is the first one.
CPtr<CExtendedRleImage> draw(
    const std::vector<std::string>& rows, const Vtl::CArray<CPtr<const CRasterComponent>>& components)
{
    // The width is taken from the first row, so rows must not be empty and all of them should be
    // equally long.
    const auto image = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                           ->CreateBWImage(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), 300);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
    const CPtr<CExtendedRleImageData> data = new CExtendedRleImageData;
    for (const std::string& row : rows) {
        Vtl::CArray<const CRasterComponent*> owners;
        CSInterval* end = writer->GetRowBuffer();
        const int width = static_cast<int>(row.size());
        // Each round takes one stretch of equal characters, so "AA BB" gives the runs 0 to 2 and 3
        // to 5. Blanks advance x as well but write no run.
        for (int x = 0, start; (start = x) < width;) {
            while (x < width && row[x] == row[start])
                ++x;
            if (row[start] == ' ')
                continue;
            *end++ = CSInterval(start, x);
            // One owner is added for each run, in the same order; this is what ties a run to its
            // component.
            owners.Add(components[row[start] - 'A']);
        }
        *end++ = Image::EndOfRuns;
        // The end handed over lies behind the terminator, not on it.
        writer->SetRowEnd(end);
        writer->CloseRow();
        data->AddLine(owners);
    }
    return new CExtendedRleImage(image, data);
}

std::vector<std::string> print(const CPtr<Image::IImage>& image)
{
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image->GetReader());
    std::vector<std::string> rows(image->GetHeight(), std::string(image->GetWidth(), ' '));
    // Owners are lost here: black is '#' whatever component it belongs to.
    for (int y = 0; y < image->GetHeight(); ++y)
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            rows[y].replace(run->start, run->Length(), run->Length(), '#');
    return rows;
}

}

TEST(ExtendedRleImage, CreateImage)
{
    const Vtl::CArray<CPtr<const CRasterComponent>> components{
        new CRasterComponent, new CRasterComponent, new CRasterComponent};
    const CPtr<CExtendedRleImage> page = draw(
        {
            "AAAA BB CC",
            "A  A    C ",
            "          ",
            "AAAAAAA CC",
        },
        components);
    // Columns 2 to 6 of the first row are "AA BB". The right bound is exclusive, so the C at
    // column 8 stays out.
    EXPECT_EQ(print(page->CreateImage({2, 0, 7, 4}, {components[0], components[1]})),
        std::vector<std::string>({"## ##", " #   ", "     ", "#####"}));
    // The A at column 6 lies in the rectangle but isn't asked for, so only the C at columns 8 and
    // 9 remains, moved to 2 and 3.
    EXPECT_EQ(print(page->CreateImage({6, 2, 12, 6}, {components[2]})),
        std::vector<std::string>({"      ", "  ##  ", "      ", "      "}))
        << "white beyond the page";
    EXPECT_EQ(page->CreateImage({0, 0, 5, 5}, components)->GetInfo().HorizontalResolution, 300);
    // An empty rectangle gives an image without width rather than an error.
    EXPECT_EQ(page->CreateImage({5, 5, 5, 9}, components)->GetWidth(), 0);
}

TEST(ExtendedRleImage, GetRunsCount)
{
    const CPtr<const CRasterComponent> component = new CRasterComponent;
    const CPtr<CExtendedRleImage> page = draw({"A A A", "     ", "AA AA"}, {component});
    // Rows above and below the page count as having no runs.
    for (const auto& [y, count] : {std::pair(-1, 0), {0, 3}, {1, 0}, {2, 2}, {3, 0}})
        EXPECT_EQ(page->GetData().GetRunsCount(y), count) << y;
}
