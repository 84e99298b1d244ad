// Every row and every column of the rectangle is text, picture or empty: text if most of what it runs through are
// likely lines, picture if it is drawn or a mere row of strokes. Much text, text in unbroken runs, and much emptiness
// speak against a picture. A drawing counts with its whole rectangle, so the labels in it do no harm.

#include "Pictures/Quality/TextProfile.h"

#include "Pictures/Quality/Drawings.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// For each row, or column: how much of it lines of text and drawings fill.
class CProfile {
public:
    explicit CProfile(CSInterval range) : lines(range), text(range), drawings(range) {}

    // The percentage tells how likely the line is text.
    void AddLine(CSInterval across, int length, int percentage)
    {
        lines.Add(across, length);
        text.Add(across, length * percentage);
    }
    void AddDrawing(CSInterval across, int length) { drawings.Add(across, length); }

    struct CCounts {
        int Text = 0, Picture = 0, Empty = 0;
        int TextLength = 0;  // the mean of the text rows
        int TextRunRows = 0; // those from the first to the last text row between two picture rows
    };
    // What is filled no more than a stray mark would is neither text nor picture.
    CCounts Count(int maxStray, int minPercentage) const
    {
        const Vtl::CArray<int> ofLines = lines.Build(), ofText = text.Build(), ofDrawings = drawings.Build();
        CCounts counts;
        long long textLength = 0;
        int runStart = -1, runEnd = -1;
        const auto endRun = [&] {
            counts.TextRunRows += runEnd - runStart;
            runStart = runEnd = -1;
        };
        for (int i = 0; i < ofLines.Size(); ++i) {
            const int length = ofLines[i] + ofDrawings[i];
            if (length <= maxStray) {
                counts.Empty += ofDrawings[i] <= maxStray / 4;
            } else if (ofText[i] >= length * minPercentage) {
                ++counts.Text;
                textLength += length;
                runEnd = i + 1;
                if (runStart == -1)
                    runStart = i;
            } else {
                ++counts.Picture;
                endRun();
            }
        }
        endRun();
        if (counts.Text > 0)
            counts.TextLength = static_cast<int>(textLength / counts.Text);
        return counts;
    }

private:
    CProfileBuilder lines, text, drawings;
};

CQuality rateEmptiness(const CProfile::CCounts& counts, int length)
{
    return CalculateDescendingQuality(counts.Empty, length / 4, 2 * length);
}

CQuality rateBalance(const CProfile::CCounts& counts)
{
    return CalculateDescendingQuality(counts.Text, counts.Picture, 4 * counts.Picture);
}

// Three good lines of the usual height are suspicious, five are text, unless they are the smaller part of all.
CQuality rateLines(const CLines& lines, long long drawnArea, int textHeight, int heightInArea)
{
    constexpr CQuality maxDoubtfulQuality(682);
    const auto areAlike = [](int a, int b) { return 2 * a < 5 * b && 2 * b < 5 * a; };
    if (textHeight == -1 || !areAlike(textHeight, heightInArea))
        return CQuality::BestQuality;
    long long wholeArea = drawnArea, textArea = 0;
    int textLines = 0;
    for (const CLineFragment* line : lines) {
        const long long area = GetArea(line->GetRect());
        wholeArea += area;
        if (line->GetTextQuality() > maxDoubtfulQuality && areAlike(heightInArea, line->GetRect().Height())) {
            ++textLines;
            textArea += area;
        }
    }
    return CalculateDescendingQuality(textArea, wholeArea / 3, 2 * wholeArea / 3) |
           CalculateDescendingQuality(textLines, 2, 5);
}

// It stands for a picture of the source document.
bool isSourcePicture(const CLineFragment& line)
{
    const CWordFragment& word = *line.GetWordFragments()[0];
    return line.GetWordFragments().Size() == 1 && word.XInfo && word.TextQuality == CQuality::WorstQuality;
}

}

CQuality RateTextProfile(
    const CSRect& rect, const CLines& lines, const Corvaine::IPageObjects& page, const CTextProfileParams& params)
{
    const CPageContent& content = *page.GetContent();
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const CTextLikeness likeness(languageGroup);
    const int heightInArea = EstimateTextHeight(lines, likeness, content.GetResolution());
    const int textHeight = std::max(params.TextHeight != -1 ? params.TextHeight : heightInArea, 0);
    const bool mayHoldText = params.IsImage || params.HasXPictures;
    const int minPercentage =
        Glossaro::IsSpecialLanguageGroup(languageGroup) ? (mayHoldText ? 80 : 60) : (mayHoldText ? 95 : 73);

    CProfile columns(GetColumns(rect)), rows(GetRows(rect));
    Vtl::CArray<CQualityPerPiece> pieces;
    long long textArea = 0, drawnArea = 0;
    for (const CLineFragment* line : lines) {
        const CSRect& place = line->GetRect();
        if (!Contains(rect, place))
            continue;
        const CQuality quality = likeness.RateLine(*line, params.TextHeight);
        const int percentage = static_cast<int>(Vtl::RoundDiv(100 * quality.Value(), CQuality::BestQuality.Value()));
        columns.AddLine(GetColumns(place), place.Height(), percentage);
        rows.AddLine(GetRows(place), place.Width(), percentage);
        if (percentage >= minPercentage)
            textArea += GetArea(place);
        if (!isSourcePicture(*line))
            pieces.Add({quality, static_cast<int>(GetArea(place))});
    }
    for (const CRasterComponent* drawing : CollectDrawings(content, rect)) {
        const CSRect place = drawing->GetRect() & rect;
        columns.AddDrawing(GetColumns(place), place.Height());
        rows.AddDrawing(GetRows(place), place.Width());
        drawnArea += GetArea(place);
        pieces.Add({CQuality::WorstQuality, static_cast<int>(GetArea(place))});
    }

    // A few hundred words make any area text. But in the dots of a halftone words are found that aren't there.
    long long texturedArea = 0;
    for (const CTextureArea* texture : CollectObjectsInRect(*content.TextureAreas, rect))
        texturedArea += GetAreaInRect(*texture, rect);
    const long long area = std::max(std::min(2048LL * textHeight * textHeight, GetArea(rect)), texturedArea);
    CQuality quality = CalculateDescendingQuality(textArea, area / 8, area / 4);
    if (!mayHoldText && !pieces.empty())
        quality = quality * CalculateDescendingQuality(CQuality::CombineQualities(pieces).Value(), 256, 682);

    const auto columnCounts = columns.Count(textHeight / 2, minPercentage);
    const auto rowCounts = rows.Count(textHeight / 4, minPercentage);
    if (!params.HasXPictures || page.GetLanguageInfo()->TextType != Corvaine::TT_Source)
        quality = quality * (rateEmptiness(rowCounts, rect.Height()) * rateEmptiness(columnCounts, rect.Width()));
    quality = quality * (rateBalance(rowCounts) * rateBalance(columnCounts));

    const int coverage = std::min(rect.Height() / 8, 2 * textHeight);
    const CQuality coverageQuality = CalculateDescendingQuality(rowCounts.TextRunRows, coverage, 4 * coverage) *
                                     CalculateDescendingQuality(columnCounts.TextLength, coverage, 4 * coverage);
    quality = quality * (params.HasXPictures ? coverageQuality | CQuality(512) : coverageQuality);
    return quality * rateLines(lines, drawnArea, params.TextHeight, heightInArea);
}

}
