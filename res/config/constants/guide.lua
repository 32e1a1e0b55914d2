{
    Guide_Finish_Task = 50150,  -- its end is the end of the tutorial
}
