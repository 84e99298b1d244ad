// Writes the sample page as a PNG with 16 grays.

#include "Platform/Image/Pix.h"
#include "Toolset/Test/SamplePage.h"

int main(int count, char** arguments)
{
    if (count != 2)
        return 1;
    const Image::CPix page = Image::CreatePix(Test::DrawSamplePage(300).GetImage(Image::IT_Gray));
    const Image::CPix small(pixThresholdTo4bpp(page.get(), 16, 0));
    return pixWrite(arguments[1], small.get(), IFF_PNG);
}
