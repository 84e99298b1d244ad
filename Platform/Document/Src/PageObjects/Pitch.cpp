// Letters and spaces of a typewriter are all equally wide, so the middles of its letters lie on a grid. How well they
// do shows in a clock that goes around once from one letter to the next: at each of them its hand points the same way.

#include "Platform/Document/Src/PageObjects/Pitch.h"

#include "Toolset/Inc/Medians.h"

#include <cmath>
#include <complex>

namespace Velmora::PageObjects {

using CMiddles = std::vector<double>;

static constexpr double minEvenness = 0.6; // other print stays below 0.5

// Of the letters that touch no other one.
static CMiddles findMiddles(const CTextRows& text, const CTextRow& row)
{
    CMiddles middles;
    for (int i = row.FirstPart; i < row.FirstPart + row.PartCount; ++i) {
        const CPart& part = text.Parts.data()[i];
        if (part.IsLetter && 2 * part.Width() <= 3 * row.Height())
            middles.push_back((part.Left + part.Right) / 2.);
    }
    return middles;
}

// The length of the mean hand: 1 on a grid, near 0 anywhere else.
static double measureEvenness(const CMiddles& middles, double pitch)
{
    std::complex<double> sum;
    for (const double middle : middles)
        sum += std::polar(1., 2 * M_PI * middle / pitch);
    return middles.empty() ? 0 : std::abs(sum) / static_cast<double>(middles.size());
}

// Some of the rows that are long enough to tell, evenly over the page.
static std::vector<CMiddles> sampleRows(const CTextRows& text)
{
    constexpr size_t minLetters = 10, maxRows = 10;
    std::vector<CMiddles> rows, sample;
    for (const CTextRow& row : text.Rows)
        if (CMiddles middles = findMiddles(text, row); middles.size() >= minLetters)
            rows.push_back(std::move(middles));
    for (size_t i = 0; i < rows.size(); i += rows.size() / maxRows + 1)
        sample.push_back(std::move(rows[i]));
    return sample;
}

// In some print, such as Korean, the letters are equally wide and only the spaces aren't.
static bool areSpacesWhole(const std::vector<int>& distances, double pitch)
{
    double sum = 0;
    int spaces = 0;
    for (const int distance : distances) {
        if (distance > 1.25 * pitch) {
            sum += std::cos(2 * M_PI * distance / pitch);
            ++spaces;
        }
    }
    return 2 * sum >= spaces;
}

double FindPitch(const CTextRows& text)
{
    constexpr size_t minDistances = 40;
    constexpr double narrowest = 0.8, widest = 1.5;   // in heights of small letters; figures of a table are narrower
    constexpr double reach = 0.04, precision = 0.005; // of the search; a row has some 70 letters
    const std::vector<CMiddles> rows = sampleRows(text);
    std::vector<int> distances; // in half pixels
    for (const CMiddles& middles : rows)
        for (size_t i = 1; i < middles.size(); ++i)
            distances.push_back(static_cast<int>(2 * (middles[i] - middles[i - 1])));
    if (distances.size() < minDistances)
        return 0;

    const double usual = FindMedian(distances) / 2.;
    double best = minEvenness * static_cast<double>(rows.size()), pitch = 0;
    for (double each = std::max((1 - reach) * usual, narrowest * text.UsualHeight);
         each <= std::min((1 + reach) * usual, widest * text.UsualHeight); each *= 1 + precision) {
        double evenness = 0;
        for (const CMiddles& middles : rows)
            evenness += measureEvenness(middles, each);
        if (evenness > best) {
            best = evenness;
            pitch = each;
        }
    }
    return pitch > 0 && areSpacesWhole(distances, 2 * pitch) ? pitch : 0;
}

bool HasPitch(const CTextRows& text, const CTextRow& row, double pitch)
{
    return pitch > 0 && measureEvenness(findMiddles(text, row), pitch) >= minEvenness;
}

std::vector<int> FindTypedWordEnds(const std::vector<CSInterval>& parts, double pitch)
{
    std::vector<int> ends;
    double lastMiddle = parts[0].start;
    for (size_t i = 0; i < parts.size(); ++i) {
        // Letters may touch. Then the middles of the first and the last one count.
        const int width = parts[i].Length();
        const double letters = std::max(std::round(width / pitch), 1.);
        const double toMiddle = (width - (letters - 1) * pitch) / 2;
        if (parts[i].start + toMiddle - lastMiddle >= 1.5 * pitch)
            ends.push_back(static_cast<int>(i));
        lastMiddle = std::max(lastMiddle, parts[i].end - toMiddle);
    }
    ends.push_back(static_cast<int>(parts.size()));
    return ends;
}

}
