#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Document/PageObjects.h"

namespace Corvaine {

enum TNotice {
    N_SkewedPage = 17, // a table or block was found on a part of the page that slants, and may lie askew
    N_HugePage = 20,   // the page is too large for a full analysis: only text is looked for
    N_NoTable = 21     // no table in a table area; the object is its block
};

// How an analysis talks to the application while it runs. The application derives its own.
class IProgressCallback : public virtual Vtl::IObject {
public:
    // False cancels the analysis. The number is always -1: how far an analysis has come isn't known. Only the contest
    // of page models asks; AnalyzeTable, FindShadows and the emulation of a text column never do.
    virtual bool ShouldContinue(int = -1) = 0;
    // The code is a TNotice. The text may be empty, the object null.
    virtual void Notify(int code, const Vtl::CUnicodeString& text, const Vtl::CPtr<Vtl::IObject>& object) = 0;
};

class IValidationServices : public virtual Vtl::IObject { // "Corvaine.ValidationServices"
public:
    bool IsValid(const ILayout&) const { return true; } // this host has no demands of its own on a layout
};

class ILanguageServices : public virtual Vtl::IObject { // "Corvaine.LanguageServices"
public:
    // False for scripts with square, joined or vowel-stacking letters.
    bool CanBeMonospaced(int languageGroup, int) const;
};

}

namespace Velmora {

// Two pages in one image, one beside the other. Page coordinates.
class CDoublePageSplit : public virtual Vtl::IObject {
public:
    int GutterLeft = 0, GutterRight = 0;
    CQuality Quality; // 768 and more: sure
};

// Questions about a page whose answers need more than looking an object up. Regions and splits are in the coordinates
// of the page; blocks and tables are in source coordinates.
class IPageServices : public virtual Vtl::IObject { // "Velmora.PageServices"
public:
    bool IsSourceDocument(const CPageContent& content) const; // the page has a text layer
    // Most ink of the words in the region is light on dark ground.
    bool IsInverted(const Image::IRegion& region, const CPageContent& content) const;

    void DetectCellsInversion(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const;
    void DetectCellsOrientation(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const;
    // For a block of vertical text: leaves a rotation from 0 to 3.
    void DetectTextBlockOrientation(const Corvaine::IPageObjects& page, Corvaine::ITextBlock& block) const;

    Vtl::CPtr<CDoublePageSplit> DetectDoublePageSplit(const Corvaine::IPageObjects& page) const; // null: one page
    // The parts of the rectangle on both sides of the gutter's middle.
    void GetPageRects(const CDoublePageSplit& split, const Vtl::CRect& rect, Vtl::CRect& left, Vtl::CRect& right) const;
    // Whether the left one of two pages is read first, given the orientations of their texts.
    bool IsLeftPageFirst(const Corvaine::ITextOrientation& left, const Corvaine::ITextOrientation& right,
        const Corvaine::ILanguageInfo& languages) const;
};

}

// Options that the application may set for a single task. It registers one of the two hosts under its name.
namespace Kt {

class ITaskOptions : public virtual Vtl::IObject {
public:
    virtual Vtl::CUnicodeString GetOption(const Vtl::CUnicodeString& key) const = 0; // empty: not set
};
class ITaskOptionsHost : public virtual Vtl::IObject { // "Kt.TaskOptionsHost"
public:
    virtual Vtl::CPtr<ITaskOptions> GetTaskOptions() = 0;
};
class ITaskProcessorHost : public virtual Vtl::IObject { // "Kt.TaskProcessorHost"
public:
    virtual Vtl::CPtr<ITaskOptions> GetTaskOptions() = 0;
};

}
