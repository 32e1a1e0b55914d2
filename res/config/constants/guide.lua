{
    Guide_Finish_Task = 50150,  -- the tutorial ends with this task
}
