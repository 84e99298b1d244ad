#include "Toolset/Src/Images/StrokeThickness.h"

#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/RunLists.h"

#include <climits>
#include <cmath>
#include <numbers>

namespace Velmora {

namespace {

// The places of a row where black and white take turns, from left to right.
class CEdgeCursor {
public:
    explicit CEdgeCursor(const CSInterval* row) : run(row) {}

    bool IsBlack() const { return isBlack; }
    // INT_MAX behind the last.
    int GetNextEdge() const { return isBlack ? run->end : Image::IsEndOfRuns(*run) ? INT_MAX : run->start; }
    void MoveTo(int x)
    {
        if (x != GetNextEdge())
            return;
        run += isBlack;
        isBlack = !isBlack;
    }

private:
    const CSInterval* run;
    bool isBlack = false;
};

// Adds the outline that runs between two rows, with the corners at its ends.
void addBorderOfRows(const CSInterval* upperRow, const CSInterval* lowerRow, CContourCounts& counts)
{
    CEdgeCursor upper(upperRow), lower(lowerRow);
    for (int x = 0;;) {
        const int edge = std::min(upper.GetNextEdge(), lower.GetNextEdge());
        if (edge == INT_MAX)
            return;
        const bool wasUpperBlack = upper.IsBlack(), wasLowerBlack = lower.IsBlack();
        if (wasUpperBlack != wasLowerBlack)
            counts.Length += edge - x;
        x = edge;
        upper.MoveTo(x);
        lower.MoveTo(x);

        // The four pixels around this point tell the kind of corner.
        const int black = wasUpperBlack + wasLowerBlack + upper.IsBlack() + lower.IsBlack();
        if (black == 1)
            ++counts.StraightCorners;
        else if (black == 3)
            ++counts.DiagonalCorners;
        else if (wasUpperBlack != wasLowerBlack)
            counts.DiagonalCorners += 2;
    }
}

}

CContourCounts CalculateContourCounts(Image::IImage& image)
{
    const auto reader = QueryRleImageReader(image);
    CContourCounts counts;
    for (int y = 0; y <= image.GetHeight(); ++y) {
        const CSInterval* const row = reader->GetRow(y);
        addBorderOfRows(reader->GetRow(y - 1), row, counts);
        counts.Length += 2 * static_cast<int>(Image::FindEndOfRuns(row) - row);
    }
    return counts;
}

double CalculateStrokeThickness(Image::IImage& image)
{
    // Through the centres of the pixels a slanting edge is a straight line, not a staircase. Around them it is 4
    // longer.
    const CContourCounts counts = CalculateContourCounts(image);
    const int straightSteps = counts.Length - counts.StraightCorners - counts.DiagonalCorners;
    const double perimeter = straightSteps + counts.DiagonalCorners * std::numbers::sqrt2 + 4;
    // The smaller root of area = t * (perimeter / 2 - t). Round blots are more compact than any band, and count as
    // square.
    const double area = ImageWrapper::CountBlackPixels(image);
    return (perimeter - std::sqrt(std::max(perimeter * perimeter - 16 * area, 0.0))) / 4;
}

}
