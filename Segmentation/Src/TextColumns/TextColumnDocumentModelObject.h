#pragma once

#include "Platform/Vantle/EnumSet.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"
#include "Text/TextColumnIncut.h"
#include "TextColumns/DocumentModelObjects.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

using CTextAlignments = Vtl::CEnumSet<TTextAlignment>;
inline constexpr CTextAlignments AllTextAlignments{TA_Undefined, TA_Left, TA_Right, TA_LeftAndRight, TA_Center};

// What describes the text of a column. In pixels; -1: there is nothing to measure.
struct CTextColumnStatistics {
    int LineHeight = -1, InterlineGap = -1; // means
    int WordSpaceQuartile = -1;
    int Left = -1, Right = -1, Center = -1; // in x, where most lines begin, end and have their centres
    // Of the body text: what keeps to the edges of the column.
    int ParagraphsCount = 0, LinesCount = 0;
};

// One column of text: paragraphs, tables, pictures and whatever else stands in it from top to bottom. Its builder adds
// them and the incuts beside them, may have doubtful lines removed, and calls Fill. Until then, and again after each
// change, it is an internal error to read it; only quality and region may be set and read at any time.
class CTextColumnDocumentModelObject : public CDocumentModelObject {
public:
    static Vtl::CPtr<CTextColumnDocumentModelObject> Create(const CPagePtr& source);

    // Handwritten marks, seals and signatures are marks; lines, drop caps, running titles, unconstrained texts,
    // numbering columns and columns have no place in a column.
    void AddObject(Vtl::CPtr<const CDocumentModelObject> object);
    // Rows in which an incut narrows the column. They aren't empty.
    void AddLeftIncutInterval(CSInterval rows) { addIncutInterval(leftIncutIntervals, rows); }
    void AddRightIncutInterval(CSInterval rows) { addIncutInterval(rightIncutIntervals, rows); }
    void AddIncut(const CTextColumnIncut& incut); // on both sides, unless it stands at one
    // Removes single lines that look like no text, or stand where there should be none. Lines that are low for this
    // column may only stay if allowSmallLines is set.
    void RemoveDoubtfulParagraphs(bool allowSmallLines);
    // Orders and measures all, unless nothing has changed since; the quality becomes the best.
    void Fill();

    const CDocumentModelObjects& GetObjects() const { return filled().objects; } // by top
    const CDocumentModelObjects& GetMarks() const { return filled().marks; }
    const CIntervals& GetLeftIncutIntervals() const { return filled().leftIncutIntervals; } // ascending, disjoint
    const CIntervals& GetRightIncutIntervals() const { return filled().rightIncutIntervals; }

    TTextAlignment GetAlignment() const { return filled().alignment; }
    int GetMeanLineHeight() const { return filled().statistics.LineHeight; }
    int GetMeanInterlineGap() const { return filled().statistics.InterlineGap; }
    int GetWordSpaceQuartile() const { return filled().statistics.WordSpaceQuartile; }
    int GetTextLeft() const { return filled().statistics.Left; }
    int GetTextRight() const { return filled().statistics.Right; }
    int GetTextCenter() const { return filled().statistics.Center; }
    int GetConformingParagraphsCount() const { return filled().statistics.ParagraphsCount; }
    int GetConformingLinesCount() const { return filled().statistics.LinesCount; }

    struct CCollectedLines {
        CLineObjects Lines; // of paragraphs and captions, by GetBottom
        Vtl::CArray<CTableOfContentsDocumentModelObject::CEntry> Entries;
    };
    // Only paragraphs of these alignments count.
    CCollectedLines CollectLines(CTextAlignments alignments = AllTextAlignments) const;

    CQuality GetQuality() const { return quality; }
    void SetQuality(CQuality value) { quality = value; }
    CQuality GetMonospaceQuality() const { return monospaceQuality; } // undefined: not known
    void SetMonospaceQuality(CQuality value) { monospaceQuality = value; }
    // What the column covers of the page; null until it is set.
    const Vtl::CPtr<const Image::IRegion>& GetRegion() const { return region; }
    void SetRegion(Vtl::CPtr<const Image::IRegion> value);

private:
    explicit CTextColumnDocumentModelObject(const CPagePtr& source);

    const CTextColumnDocumentModelObject& filled() const
    {
        Vtl::CheckInternal(isFilled);
        return *this;
    }
    void addIncutInterval(CIntervals& intervals, CSInterval rows);

    CQuality quality, monospaceQuality;
    CDocumentModelObjects objects, marks;
    CIntervals leftIncutIntervals, rightIncutIntervals;
    TTextAlignment alignment = TA_Undefined;
    CTextColumnStatistics statistics;
    Vtl::CPtr<const Image::IRegion> region;
    bool isFilled = false;
};

using CTextColumns = Vtl::CArray<Vtl::CPtr<CTextColumnDocumentModelObject>>;

// The objects with those of each column in its place, without marks.
CDocumentModelObjects ExpandTextColumns(const CDocumentModelObjects& objects);

}
