#pragma once
#include "engine/image.h"
#include "engine/text.h"

namespace engine {

class Button : public Image {
  public:
    Button() = default;
    explicit Button(const std::string& picture) : Image(picture) {}

    void SetTitle(const std::string& title);
    std::string GetTitle() const;
    Text& TitleText();  // created on first use
    // Change in scale while pressed: 0.1 grows by a tenth, -0.05 shrinks, 0 does neither.
    void SetPressZoom(float zoom) { pressZoom_ = zoom; }
    void SetBright(bool bright) override;
    std::string ScriptText() const override { return GetTitle(); }
    void SetScriptText(const std::string& text) override { SetTitle(text); }

  protected:
    void PressChanged() override;
    void Resized() override;
    NodePtr MakeEmptyCopy() const override { return New<Button>(); }
    void CopyFrom(const Node& other) override;
    void Cloned(const Node& other) override;

  private:
    std::shared_ptr<Text> title_;
    float pressZoom_ = -0.05f;
};

// Switches between two pictures with every tap.
class CheckBox : public Image {
  public:
    CheckBox() { SetTouchEnabled(true); }
    void SetPictures(const std::string& off, const std::string& on);
    void SetSelected(bool selected);
    void OnChange(std::function<void(bool selected)> handler) { change_ = std::move(handler); }

  protected:
    bool HandleClick() override;
    NodePtr MakeEmptyCopy() const override { return New<CheckBox>(); }
    void CopyFrom(const Node& other) override;

  private:
    std::string off_, on_;
    std::function<void(bool)> change_;
    bool selected_ = false;
};

}  // namespace engine
