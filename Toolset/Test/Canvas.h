#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Vantle/Rect.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Test {

struct CTextStyle {
    double Size = 10; // points
    bool IsBold = false;
    int Darkness = 255; // 0 writes white
};

// A page that is drawn in points (1/72 inch) and comes out as pixels at any resolution: print for tests, with the wear
// of scans where a test wants it. y grows downwards, text stands on its base line.
class CCanvas {
public:
    CCanvas(double width, double height, int resolution);

    void Fill(double left, double top, double right, double bottom, int darkness = 255);
    void DrawFrame(double left, double top, double right, double bottom); // of black rules, one point thick
    // A picture: tone gives the darkness at a place, both coordinates from 0 to 1.
    void Paint(double left, double top, double right, double bottom, const std::function<int(double, double)>& tone);
    void DrawText(double x, double baseLine, const std::string& text, const CTextStyle& style = {});
    double MeasureText(const std::string& text, const CTextStyle& style = {}) const; // width in points
    // A justified column of so many lines of running text, the first one on the given base line.
    void DrawColumn(
        double left, double right, double baseLine, int lines, double lineSpacing, const CTextStyle& style = {});

    // What scanning does to a page; Turn: clockwise, around the middle.
    void Turn(double degrees);
    void Blur();
    void AddNoise(int amplitude, unsigned seed = 1);

    // The lines of text in a rectangle of pixels, without their spaces; as drawn, not as turned.
    std::vector<std::string> Read(const Vtl::CRect& rect) const;

    Vtl::CPtr<Image::IImage> GetImage(Image::TImageType type) const; // black-and-white or gray

private:
    Vtl::CRect toPixels(double left, double top, double right, double bottom) const; // clipped to the page
    unsigned char& at(int x, int y) { return darkness[static_cast<size_t>(y) * width + x]; }
    unsigned char at(int x, int y) const { return darkness[static_cast<size_t>(y) * width + x]; }

    const int resolution, width, height;
    std::vector<unsigned char> darkness;
    std::map<std::pair<int, int>, char> letters; // by their base line and middle, in pixels
};

}
