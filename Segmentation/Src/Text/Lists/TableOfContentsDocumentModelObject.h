#pragma once

#include "Text/Captions/Caption.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// A table of contents: entries of a title and a page number, the lines among them that belong to none, and captions.
// Its creator adds all these and calls Update; each change makes that necessary again.
class CTableOfContentsDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    struct CEntry {
        Vtl::CPtr<CLineDocumentModelObject> LeftLine, RightLine; // horizontal, never null
        CSeparatorVariant Leader;                                // between both; may be empty

        CEntry(Vtl::CPtr<CLineDocumentModelObject> leftLine, Vtl::CPtr<CLineDocumentModelObject> rightLine,
            CSeparatorVariant leader = {});

        // Around the ranges of both lines.
        int GetTop() const { return std::min(LeftLine->GetTop(), RightLine->GetTop()); }
        int GetBottom() const { return std::max(LeftLine->GetBottom(), RightLine->GetBottom()); }
        int GetHeight() const { return GetBottom() - GetTop(); }
        // Around the rectangles of both lines and of the leader.
        CSRect GetRect() const;
        // Lines that differ in it are an internal error.
        bool IsInverted() const;
    };

    // All but the captions. Rectangle, region and order are those of the last Update.
    struct CContents {
        CSRect Rect;                            // around entries and other lines
        Vtl::CPtr<const Image::IRegion> Region; // the lines and what is between them; null before the first Update
        Vtl::CArray<CEntry> Entries;            // by GetBottom
        CLineObjects OtherLines;                // headings, first lines of long titles; by GetBottom
        CSeparatorVariants Separators;          // those that lie within its lines

        // The left and the right line of each entry, then the other lines.
        CLineObjects CollectLines() const;
        // The entries with a leader of these kinds.
        int CountLeaders(CSeparatorKinds kinds = SK_Visible | SK_White) const;
    };

    static Vtl::CPtr<CTableOfContentsDocumentModelObject> Create(const CPagePtr& source);

    const CContents& GetContents() const { return contents; }
    CQuality GetQuality() const { return quality; } // undefined until updated or set

    // These are an internal error between a change and Update.
    TTextAlignment GetAlignment() const; // undefined without entries
    // Medians over entries and other lines, in pixels; -1 if there is nothing to measure.
    int GetLineHeight() const { return updated().lineHeight; }
    int GetInterlineGap() const { return updated().interlineGap; }

    // Lines are calculated and have a range.
    void AddEntry(CEntry entry);
    void AddLine(Vtl::CPtr<CLineDocumentModelObject> line);
    void AddSeparator(CSeparatorVariant separator);
    // Orders the contents, sets the rectangle around them and the captions, measures and rates the table. Where the
    // analyzed region is no rectangle, the region of the contents follows the lines.
    void Update(const Image::IRegion& analyzedRegion);
    // Overrules what was calculated, until the next Update.
    void SetQuality(CQuality value) { quality = value; }

private:
    explicit CTableOfContentsDocumentModelObject(const CPagePtr& source);

    void OnCaptionChanged() override { isUpToDate = false; }
    const CTableOfContentsDocumentModelObject& updated() const
    {
        Vtl::CheckInternal(isUpToDate);
        return *this;
    }
    void arrangeContents(const Image::IRegion& analyzedRegion);
    void measureRows();

    CContents contents;
    CQuality quality;
    int lineHeight = -1, interlineGap = -1;
    bool isUpToDate = true;
};

using CTablesOfContents = Vtl::CArray<Vtl::CPtr<CTableOfContentsDocumentModelObject>>;

}
