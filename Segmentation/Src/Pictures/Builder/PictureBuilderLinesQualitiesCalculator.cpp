/*
 * Rates how surely line fragments are text. A line is first judged alone, by its text, the
 * position of its words, its size and aspect, and by what reaches into it from outside. For a list
 * of lines, the typical ones then give a usual thickness, and all that aren't too poor form a
 * neighbourhood that raises the qualities of its own members. Extents are taken along and across
 * the direction of the line, so vertical lines are judged in the same way.
 */
#include "Pictures/Builder/PictureBuilderLinesQualitiesCalculator.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

int getLength(const CLineFragment& line)
{
    return GetExtentAlong(line.GetRect(), line.IsVertical).Length();
}

int getThickness(const CLineFragment& line)
{
    return GetExtentAcross(line.GetRect(), line.IsVertical).Length();
}

// Size, aspect and overlaps are left out, so this can also choose the typical lines, whatever
// their length.
CQuality calculateBaseQuality(const CLineFragment& line)
{
    return line.GetTextQuality() * line.GetWordFragmentsPositionQuality();
}

// Best from start to end, falling to the worst at low and high.
CQuality isWithin(int value, int low, int start, int end, int high)
{
    // As a product it is worst as soon as the value leaves the range on either side.
    return CalculateAscendingQuality(value, low, start) * CalculateDescendingQuality(value, end, high);
}

// Judges one line by those around it.
class CNeighbourhood {
public:
    explicit CNeighbourhood(int usualThickness) : usual(usualThickness) {}

    // Lines are told apart by their address, so it must be the same object that is later given to
    // RaiseQuality; else a line would count as its own neighbour.
    void AddLine(const CLineFragment& line) { lines.AddObject(&line); }

    CQuality RaiseQuality(const CLineFragment& line, CQuality quality) const
    {
        constexpr CQuality thicknessWeight(170), neighboursWeight(512);
        const int shorterSide = std::min(line.GetRect().Width(), line.GetRect().Height());
        // With a usual thickness of 20, a shorter side of 20 to 26 is best, and one of 15 or less
        // or of 40 or more adds nothing. Each step here only adds evidence, and its weight limits
        // how much.
        quality = quality | isWithin(shorterSide, 3 * usual / 4, usual, 4 * usual / 3, 2 * usual) * thicknessWeight;
        quality = quality | rateNeighbours(line) * neighboursWeight;
        quality = quality | rateAlignment(line);
        return quality | rateLength(line);
    }

private:
    Vtl::CArray<const CLineFragment*> findLinesLike(const CLineFragment& line, const CSRect& area) const
    {
        Vtl::CArray<const CLineFragment*> found;
        CRectangularAreasMap<const CLineFragment>(lines).GetObjectsInRect(area, found);
        std::erase_if(found, [&](const CLineFragment* other) {
            // Lines of another direction or inversion don't support this one, even if they are
            // close by.
            return other == &line || other->IsVertical != line.IsVertical || other->IsInverted != line.IsInverted;
        });
        return found;
    }

    // The farthest of the lines that lie wholly before or behind this one and share much of its extent; null: none.
    static const CLineFragment* findFarthest(
        const Vtl::CArray<const CLineFragment*>& lines, const CLineFragment& line, bool isBehind)
    {
        const CSInterval across = GetExtentAcross(line.GetRect(), line.IsVertical);
        const CSInterval along = GetExtentAlong(line.GetRect(), line.IsVertical);
        const CLineFragment* farthest = nullptr;
        // Starting at -1 lets a line at distance 0 count, while one that overlaps this line across
        // its direction has a negative distance and is passed over.
        int farthestDistance = -1;
        for (const CLineFragment* other : lines) {
            const CSInterval place = GetExtentAcross(other->GetRect(), line.IsVertical);
            const int distance = isBehind ? place.start - across.end : across.start - place.end;
            const int overlap = GetOverlap(GetExtentAlong(other->GetRect(), line.IsVertical), along);
            // The shared part is measured against this line, not the other: with a length of 500
            // it must be at least 200.
            if (distance > farthestDistance && 10 * overlap >= 4 * along.Length()) {
                farthest = other;
                farthestDistance = distance;
            }
        }
        return farthest;
    }

    static CQuality rateSimilarity(const CLineFragment& line, const CLineFragment& reference)
    {
        const int thickness = getThickness(reference);
        // Beside a reference 20 thick, 18 to 30 is best, and 10 or 60 is worst. There is more room
        // upwards than downwards.
        return isWithin(getThickness(line), thickness / 2, 9 * thickness / 10, 3 * thickness / 2, 3 * thickness);
    }

    CQuality rateNeighbours(const CLineFragment& line) const
    {
        constexpr int reachInThicknesses = 3;
        const auto closeLines = findLinesLike(
            line, InflatedAlong(line.GetRect(), line.IsVertical, 0, reachInThicknesses * getThickness(line)));
        const CLineFragment* const before = findFarthest(closeLines, line, /*isBehind*/ false);
        const CLineFragment* const behind = findFarthest(closeLines, line, /*isBehind*/ true);
        // In each pair the later line is the reference. A missing neighbour counts as the worst
        // with full weight, so a line at the edge of a block gains less than one between two
        // others.
        return CQuality::CombineQualities(before ? rateSimilarity(*before, line) : CQuality::WorstQuality, 1,
            behind ? rateSimilarity(line, *behind) : CQuality::WorstQuality, 1);
    }

    CQuality rateAlignment(const CLineFragment& line) const
    {
        constexpr int reachInThicknesses = 10;
        constexpr CQuality weight(512), weightOfEach(256);
        const CSInterval along = GetExtentAlong(line.GetRect(), line.IsVertical);
        const CSRect surroundings = InflatedAlong(line.GetRect(), line.IsVertical, 0, reachInThicknesses * usual);
        CQuality quality = CQuality::WorstQuality;
        for (const CLineFragment* other : findLinesLike(line, surroundings)) {
            const CSInterval place = GetExtentAlong(other->GetRect(), line.IsVertical);
            // One common edge is enough, so text set flush on either side is supported. With a
            // usual thickness of 20, edges 20 or more apart add nothing.
            const CQuality aligned = CalculateDescendingQuality(std::abs(place.start - along.start), 0, usual) |
                                     CalculateDescendingQuality(std::abs(place.end - along.end), 0, usual);
            quality = quality | aligned * weightOfEach;
        }
        // Every aligned line adds a little, but the final weight keeps even a long column of them
        // from making a line certain.
        return quality * weight;
    }

    CQuality rateLength(const CLineFragment& line) const
    {
        constexpr CQuality weight(512), floor(256);
        const int length = getLength(line), minLength = 5 * usual / 2;
        // With a usual thickness of 20, a line shorter than 50 gets nothing. From 50 on it has at
        // least the floor, and at 160 it has all that the weight allows.
        return length < minLength ? CQuality::WorstQuality
                                  : (CalculateAscendingQuality(length, minLength, 8 * usual) | floor) * weight;
    }

    const int usual; // thickness of the lines that are surely text
    CRectangularAreasMapBody lines;
};

}

CQuality CPictureBuilderLinesQualitiesCalculator::CalculateLineQuality(const CLineFragment& line) const
{
    constexpr CQuality sizeFloor(512), aspectFloor(682);
    const int side = PointsToPixels(5, content.GetResolution());
    const int length = getLength(line), thickness = getThickness(line);
    // With a side of 20 pixels, an area of 2000 is enough for the best size. The long constants
    // keep the arithmetic on areas from overflowing an int.
    const CQuality size = CalculateAscendingQuality(GetArea(line.GetRect()), 0LL, 5LL * side * side);
    const CQuality aspect = CalculateAscendingQuality(length, 2 * thickness, 6 * thickness);
    // The floors make small or stubby lines less sure without ruling them out, as short words are
    // text too.
    return calculateBaseQuality(line) * (size | sizeFloor) * (aspect | aspectFloor) *
           calculateOverlapsQuality(line.GetRect());
}

// Lines of text stand free. What reaches into one from outside makes it doubtful.
CQuality CPictureBuilderLinesQualitiesCalculator::calculateOverlapsQuality(const CSRect& line) const
{
    constexpr CQuality floor(512);
    CQuality quality = CQuality::BestQuality;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, line)) {
        // Words wholly inside are taken as parts of the line. A word with a shape of its own may
        // meet the line with its rectangle only, and then it doesn't disturb it.
        if (Contains(line, word->GetRect()) || (word->HasShape() && !word->OwnRegion->IntersectsRect(line)))
            continue;
        const long long common = GetArea(word->GetRect() & line);
        // The more of the line a word covers, the lower the factor, but one word alone never takes
        // it below the floor. Several multiply and can.
        quality = quality * (CalculateDescendingQuality(common, 0LL, GetArea(line)) | floor);
    }
    return quality;
}

Vtl::CArray<CQuality> CPictureBuilderLinesQualitiesCalculator::CalculateLinesQualities(const CLines& lines) const
{
    Vtl::CArray<CQuality> qualities;
    Vtl::CArray<CWeightedValue> thicknesses;
    for (const CLineFragment* line : lines) {
        qualities.Add(CalculateLineQuality(*line));
        if (calculateBaseQuality(*line) >= typicalLine)
            thicknesses.Add({getThickness(*line), getLength(*line)});
    }
    // Without a typical line there is no measure for the neighbourhood, and each line keeps the
    // quality it has alone.
    if (thicknesses.empty())
        return qualities;

    CNeighbourhood neighbourhood(GetWeightedMedian(thicknesses));
    // The neighbourhood must be complete before the first quality is raised. Choosing its lines by
    // their unraised qualities keeps the result independent of the order of the lines.
    for (int i = 0; i < lines.Size(); ++i) {
        if (qualities[i] >= worstNeighbour)
            neighbourhood.AddLine(*lines[i]);
    }
    for (int i = 0; i < lines.Size(); ++i) {
        // Poorer lines neither support others nor are raised themselves, so specks in a picture
        // can't lift each other to text.
        if (qualities[i] >= worstNeighbour)
            qualities[i] = neighbourhood.RaiseQuality(*lines[i], qualities[i]);
    }
    return qualities;
}

}
