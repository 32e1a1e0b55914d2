function love.conf(t)
    t.window.width, t.window.height, t.window.vsync = 1136, 640, 0
    t.modules.audio, t.modules.joystick, t.modules.physics = false, false, false
end
